import { find } from '@/core/registry'
import type { Answer } from '@/platform/http/BaseService'
import { StateListController } from '@/ui/controllers/StateListController'

/** A list of one kind of setting of a watch, loaded from the server. */
export abstract class SettingListController<
  T extends { label?: string },
> extends StateListController<T> {
  protected readonly service = find('WatchControlService')

  constructor(readonly imei: string) {
    super()
  }

  /** The server identifies entries by their label. */
  protected abstract remove(label: string): Answer

  async deleteTile({ label = '' }: T): Promise<void> {
    await this.changeAndReload(
      () => this.remove(label),
      (list) => list.every((entry) => entry.label !== label),
    )
  }
}
