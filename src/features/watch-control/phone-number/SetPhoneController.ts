import { computed } from 'mobx'
import { find } from '@/core/registry'
import { esimWatch } from '@/features/people/records/childDevices'
import { Show } from '@/ui/dialogs/Show'
import { SetPhoneBottomController } from './SetPhoneBottomController'

/** The phone number of a newly linked device. Its page closes once the number is saved. */
export class SetPhoneController extends SetPhoneBottomController {
  /** Whether the parents can choose who may call this device. Only watches without eSIM let them. */
  @computed get hasWhitelist(): boolean {
    const { token, imei, isWatch } = this.device
    return isWatch && esimWatch(find('ChildListController').childItem(token))?.imei !== imei
  }

  override async addPhoneNumber(): Promise<boolean> {
    if (!(await super.addPhoneNumber())) return false
    await Show.during(() => find('ChildListController').reload())
    await this.leave()
    return true
  }

  leave(): Promise<void> {
    return find('Navigator').backFrom('/setPhonePage', true)
  }
}
