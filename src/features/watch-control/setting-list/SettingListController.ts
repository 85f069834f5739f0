import { find } from '@/core/registry'
import type { Answer } from '@/platform/http/BaseService'
import { StateListController } from '@/ui/controllers/StateListController'

/**
 * What a parent has set up for a watch, as the server has it. One write runs at a time, and one that
 * is refused changes nothing on screen.
 */
export abstract class SettingListController<
  T extends { label?: string },
> extends StateListController<T> {
  protected readonly service = find('WatchControlService')

  constructor(readonly imei: string) {
    super()
  }

  protected abstract read(): Answer<T>
  /** The server knows an entry by its label. */
  protected abstract remove(label: string): Answer

  override async loadData(): Promise<readonly T[]> {
    const entity = await this.read()
    return this.checkEntity(entity) ? entity.dataList : []
  }

  async deleteTile({ label = '' }: T): Promise<void> {
    await this.changeAndReload(
      () => this.remove(label),
      (list) => list.every((entry) => entry.label !== label),
    )
  }
}
