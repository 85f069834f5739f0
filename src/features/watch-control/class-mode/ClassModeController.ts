import type { ClassModeModel } from '../records/ClassModeModel'
import { TimeSlotListController, type SlotSwitch } from '../time-slots/TimeSlotListController'

/** The class times of one watch, during which it is silent. */
export class ClassModeController extends TimeSlotListController<ClassModeModel> {
  loadData = () => this.service.getClassMode(this.imei)
  protected change = (period: SlotSwitch) => this.service.updateClassMode(period)
  protected remove = (label: string) => this.service.deleteClassMode(this.imei, label)
}
