import { action } from 'mobx'
import { find } from '@/core/registry'
import type { Answer } from '@/platform/http/BaseService'
import { StateListController } from '@/ui/controllers/StateListController'
import { Show } from '@/ui/dialogs/Show'

export interface Setting {
  id?: number
  label?: string
  isactive?: boolean
}

export interface SettingSwitch {
  id: number
  imei: string
  label: string
  isactive: boolean
}

/**
 * What a watch does at set times, or in set places, as the server has it. One write runs at a time,
 * and one that is refused changes nothing on screen.
 */
export abstract class SettingListController<T extends Setting> extends StateListController<T> {
  protected readonly service = find('WatchControlService')

  constructor(readonly imei: string) {
    super()
  }

  protected abstract read(): Answer<T>
  protected abstract change(entry: SettingSwitch): Answer<unknown>
  /** The server knows an entry by its label. */
  protected abstract remove(label: string): Answer<unknown>

  override onInit(): void {
    super.onInit()
    void this.initData()
  }

  override async loadData(): Promise<readonly T[]> {
    const entity = await this.read()
    return this.checkEntity(entity) ? entity.dataList : []
  }

  /** The switch moves at once, and goes back when the server refuses. */
  async toggleActive({ id = 0, label = '' }: T, isactive: boolean): Promise<void> {
    this.showSwitch(id, isactive)
    const isTaken = await this.write(() => this.change({ id, imei: this.imei, label, isactive }))
    if (!isTaken) this.showSwitch(id, !isactive)
  }

  async deleteTile({ label = '' }: T): Promise<void> {
    await this.write(() => this.remove(label))
  }

  private write(call: () => Answer<unknown>): Promise<boolean> {
    return Show.during(async () => {
      const isTaken = this.checkEntity(await call())
      if (isTaken) await this.reload()
      return isTaken
    })
  }

  @action private showSwitch(id: number, isactive: boolean): void {
    this.list = this.list.map((entry) => (entry.id === id ? { ...entry, isactive } : entry))
  }
}
