import { action, observable, reaction } from 'mobx'
import { find } from '@/core/registry'
import type { RegisterChildModel } from '@/features/account/RegisterChildModel'
import { NewPassword } from '@/features/sign-in/password/NewPassword'
import { describeChild } from '@/features/sign-in/proof/describeChild'
import { UsernameInput } from '@/features/sign-in/sign-up/UsernameInput'
import { SureWrite } from '@/ui/controllers/SureWrite'
import { mayDiscardTexts } from '@/ui/dialogs/mayDiscard'
import { Show } from '@/ui/dialogs/Show'
import { areValid } from '@/ui/form/TextInput'
import { ChildDetailsController } from '../profile/ChildDetailsController'

declare module '@/core/registry' {
  interface Registered {
    /** Exists while the page for the ID is open, which stays below the one for the profile. */
    ScanCreateChildController: ScanCreateChildController
  }
}

/** Creates an account for a child who gets a device: first the ID, then the profile. */
export class ScanCreateChildController extends ChildDetailsController {
  readonly usernameController = new UsernameInput()
  readonly password = new NewPassword()
  private readonly registering = new SureWrite<RegisterChildModel>()
  /** Whether the profile is complete and valid. */
  @observable accessor isProfileValid = false

  override onInit(): void {
    super.onInit()
    this.atClose(
      reaction(
        () => this.inputs.map(({ text }) => text),
        () => this.onFieldsChanged(),
      ),
    )
  }

  /** Asks for the profile, too: its page above this one opens only with a user name. */
  override mayLeave(): Promise<boolean> {
    return mayDiscardTexts(this.usernameController, this.password.passwordController)
  }

  async continueRegister(): Promise<void> {
    const isPasswordValid = this.password.validate()
    if (!areValid(this.usernameController) || !isPasswordValid) return
    const entity = await Show.during(() =>
      find('AuthenticateService').verifyChildAccount(this.usernameController.text),
    )
    if (this.checkEntity(entity)) await describeChild('/scanCreateChildProfile')
  }

  /** Validates all fields after each change, so that each shows its current error. */
  @action onFieldsChanged(): void {
    this.isProfileValid = this.isFilledIn()
  }

  async createChildProfileAccount(): Promise<void> {
    const account = { username: this.usernameController.text, password: this.password.text }
    await this.register(account, this.registering)
  }

  protected override congratulate({ name = '' }: RegisterChildModel): Promise<void> {
    return find('Navigator').openOnFirst('/congratsScanCreateChildPage', name)
  }
}
