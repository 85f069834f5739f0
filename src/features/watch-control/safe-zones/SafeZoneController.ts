import type { SafeZoneModel } from '../records/SafeZoneModel'
import { SettingListController } from '../setting-list/SettingListController'

/** The safe zones of one watch. */
export class SafeZoneController extends SettingListController<SafeZoneModel> {
  loadData = () => this.service.getSafeZone(this.imei)
  protected remove = (label: string) => this.service.deleteSafeZone(this.imei, label)
}
