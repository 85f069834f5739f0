import { find } from '@/core/registry'
import { Show } from '@/ui/dialogs/Show'
import { SetPhoneBottomController } from './SetPhoneBottomController'

/** The phone number of a newly linked device. Its page closes once the number is saved. */
export class SetPhoneController extends SetPhoneBottomController {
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
