import type { TrackingModeModel } from '../records/TrackingModeModel'
import { SettingListController, type SettingSwitch } from '../setting-list/SettingListController'

/** When, and how often, one watch tells where it is. */
export class TrackingModeController extends SettingListController<TrackingModeModel> {
  protected read = () => this.service.getTrackingMode(this.imei)
  protected change = (period: SettingSwitch) => this.service.updateTrackingMode(period)
  protected remove = (label: string) => this.service.deleteTrackingMode(this.imei, label)
}
