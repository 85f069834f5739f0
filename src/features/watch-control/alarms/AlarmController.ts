import type { AlarmModel } from '../records/AlarmModel'
import { TimeSlotListController, type SlotSwitch } from '../time-slots/TimeSlotListController'

/** The alarms of one watch. */
export class AlarmController extends TimeSlotListController<AlarmModel> {
  loadData = () => this.service.getAlarm(this.imei)
  protected change = (alarm: SlotSwitch) => this.service.updateAlarm(alarm)
  protected remove = (label: string) => this.service.deleteAlarm(this.imei, label)
}
