import { find } from '@/core/registry'
import { HiveHelper } from '@/platform/boxes/HiveHelper'
import { BaseService } from '@/platform/http/BaseService'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import type { Emoji } from './Emoji'
import { emojisBox } from './emojiBoxes'
import { EmojiListModel } from './EmojiListModel'

declare module '@/core/registry' {
  interface Registered {
    EmojiService: EmojiService
  }
}

/** The keyboard's set, the reactions and the animated set. */
export type EmojiType = 'N' | 'R' | 'A'

/** Brings the sets of emoji and tells the server how often the user sends which. */
export class EmojiService extends BaseService {
  getEmojiAsset(emojitype: EmojiType): Promise<ResponseEntity<EmojiListModel>> {
    return this.serverRepository.loadEntityData({
      url: '/api/etc/emojiasset',
      method: 'GET',
      query: { usertoken: find('Session').accessToken, emojitype, devicetype: 'P' },
      decoder: EmojiListModel.fromJson,
    })
  }

  /** `used` holds the emoji whose counters have changed. */
  async updateEmojiCount(used: EmojiListModel): Promise<ResponseEntity<unknown>> {
    await keepCounters(used.emoji ?? [])
    return this.serverRepository.loadEntityData({
      url: '/api/etc/emoji',
      body: JSON.stringify(EmojiListModel.toJson(used)),
    })
  }
}

async function keepCounters(used: Emoji[]): Promise<void> {
  const box = await HiveHelper.instance.getBox(emojisBox)
  const set = box.get('emojis')
  if (typeof set !== 'object') return
  const counters = new Map(used.map(({ id, counter }) => [id, counter]))
  const byId = new Map<number | undefined, Emoji>()
  for (const emoji of set.emoji ?? []) {
    const counter = counters.has(emoji.id) ? counters.get(emoji.id) : emoji.counter
    if (!byId.has(emoji.id)) byId.set(emoji.id, { ...emoji, counter })
  }
  await box.put('emojis', { ...set, emoji: [...byId.values()] })
}
