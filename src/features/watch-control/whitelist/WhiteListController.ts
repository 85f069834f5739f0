import type { WhiteListModel } from '../records/WhiteListModel'
import { SettingListController } from '../setting-list/SettingListController'

declare module '@/core/registry' {
  interface Registered {
    WhiteListController: WhiteListController
  }
}

/** The people who may call one watch. */
export class WhiteListController extends SettingListController<WhiteListModel> {
  loadData = () => this.service.getWhiteList(this.imei)
  protected remove = (label: string) => this.service.deleteWhiteList(this.imei, label)
}
