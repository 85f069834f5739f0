import type { AlarmModel } from '../records/AlarmModel'
import { SettingListController, type SettingSwitch } from '../setting-list/SettingListController'

/** The alarms of one watch. */
export class AlarmController extends SettingListController<AlarmModel> {
  protected read = () => this.service.getAlarm(this.imei)
  protected change = (alarm: SettingSwitch) => this.service.updateAlarm(alarm)
  protected remove = (label: string) => this.service.deleteAlarm(this.imei, label)
}
