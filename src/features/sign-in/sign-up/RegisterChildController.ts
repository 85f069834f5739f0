import { find } from '@/core/registry'
import { StateController } from '@/ui/controllers/StateController'
import { SureWrite } from '@/ui/controllers/SureWrite'
import { Show } from '@/ui/dialogs/Show'
import { areValid } from '@/ui/form/TextInput'
import { NewPassword } from '../password/NewPassword'
import { describeChild } from '../proof/describeChild'
import type { RegisterChildModel } from '../RegisterChildModel'
import { UsernameCheck } from './UsernameCheck'

declare module '@/core/registry' {
  interface Registered {
    /** Lent by its page, which stays open below the one that asks for the child's profile. */
    RegisterChildController: RegisterChildController
  }
}

/** The name and the password with which a new child's account begins. */
export class RegisterChildController extends StateController {
  readonly check = new UsernameCheck((entity) => this.checkEntity(entity))
  readonly password = new NewPassword()
  /** Whoever comes back here after a lost answer may have made the child already. */
  readonly registering = new SureWrite<RegisterChildModel>()

  override onClose(): void {
    super.onClose()
    this.check.close()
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
