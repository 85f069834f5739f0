import type { ClassModeModel } from '../records/ClassModeModel'
import { SettingListController, type SettingSwitch } from '../setting-list/SettingListController'

/** When one watch keeps quiet for school. */
export class ClassModeController extends SettingListController<ClassModeModel> {
  protected read = () => this.service.getClassMode(this.imei)
  protected change = (period: SettingSwitch) => this.service.updateClassMode(period)
  protected remove = (label: string) => this.service.deleteClassMode(this.imei, label)
}
