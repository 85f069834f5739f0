import { find } from '@/core/registry'
import { Show } from '@/ui/dialogs/Show'
import { SetPhoneBottomController } from './SetPhoneBottomController'

/** The number of a device that has just been linked; its page ends with it. */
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
