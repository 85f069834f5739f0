import { find } from '@/core/registry'
import { BaseService, type Answer } from '@/platform/http/BaseService'
import { PresetTextModel } from './PresetTextModel'

declare module '@/core/registry' {
  interface Registered {
    PresetTextService: PresetTextService
  }
}

type Texts = Answer<PresetTextModel>

const URL = '/api/etc/presetchat'

/** The preset texts of an account. Each change sends the whole list. */
export class PresetTextService extends BaseService {
  async getPresetTextList(usertoken: string): Texts {
    const { data } = await find('ChildService').getDevicesOwned(usertoken)
    const types = (data?.devices ?? []).map(({ deviceType }) => deviceType?.toLowerCase() ?? '')
    const iswatch = types.length > 0 ? types.some((type) => type.includes('watch')) : null
    return this.read(URL, { usertoken, iswatch: String(iswatch) }, PresetTextModel.fromJson)
  }

  createPresetText(presetchat: PresetTextModel[], usertoken: string): Answer {
    return this.save(usertoken, presetchat)
  }

  editPresetText(usertoken: string, presetchat: PresetTextModel[]): Answer {
    return this.save(usertoken, presetchat)
  }

  /** Restores the default list, and resolves to it. */
  resetPresetText(usertoken: string): Texts {
    return this.serverRepository.loadEntityData({
      url: URL,
      method: 'DELETE',
      query: { usertoken },
      decoder: PresetTextModel.fromJson,
    })
  }

  private save(usertoken: string, texts: PresetTextModel[]): Answer {
    const presetchat = texts.map(PresetTextModel.toJson)
    return this.tell(URL, JSON.stringify({ usertoken, presetchat }))
  }
}
