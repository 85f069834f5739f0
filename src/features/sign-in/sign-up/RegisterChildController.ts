import { find } from '@/core/registry'
import type { RegisterChildModel } from '@/features/account/RegisterChildModel'
import { StateController } from '@/ui/controllers/StateController'
import { SureWrite } from '@/ui/controllers/SureWrite'
import { mayDiscardTexts } from '@/ui/dialogs/mayDiscard'
import { Show } from '@/ui/dialogs/Show'
import { areValid } from '@/ui/form/TextInput'
import { NewPassword } from '../password/NewPassword'
import { describeChild } from '../proof/describeChild'
import { UsernameCheck } from './UsernameCheck'

declare module '@/core/registry' {
  interface Registered {
    /** Available while its page is open, which stays below the page for the child's profile. */
    RegisterChildController: RegisterChildController
  }
}

/** The user name and password for a new child's account. */
export class RegisterChildController extends StateController {
  readonly check = new UsernameCheck((entity) => this.checkEntity(entity))
  readonly password = new NewPassword()
  /**
   * Kept here, since a parent may come back to this page after a lost response has already created the
   * account.
   */
  readonly registering = new SureWrite<RegisterChildModel>()

  override onClose(): void {
    super.onClose()
    this.check.close()
  }

  /** Asks before changes are discarded. */
  mayLeave(): Promise<boolean> {
    return mayDiscardTexts(this.check.usernameController, this.password.passwordController)
  }

  async continueRegister(): Promise<void> {
    const isPasswordValid = this.password.validate()
    if (!areValid(this.check.usernameController) || !isPasswordValid) return
    const entity = await Show.during(() =>
      find('AuthenticateService').verifyChildAccount(this.check.username),
    )
    if (!this.checkEntity(entity)) return
    await describeChild('/childDetailsPage')
  }
}
