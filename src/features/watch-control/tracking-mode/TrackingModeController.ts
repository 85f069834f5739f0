import type { TrackingModeModel } from '../records/TrackingModeModel'
import { TimeSlotListController, type SlotSwitch } from '../time-slots/TimeSlotListController'

/** The times and intervals at which one watch reports its position. */
export class TrackingModeController extends TimeSlotListController<TrackingModeModel> {
  loadData = () => this.service.getTrackingMode(this.imei)
  protected change = (period: SlotSwitch) => this.service.updateTrackingMode(period)
  protected remove = (label: string) => this.service.deleteTrackingMode(this.imei, label)
}
