import { action, observable, reaction } from 'mobx'
import { find } from '@/core/registry'
import { NewPassword } from '@/features/sign-in/password/NewPassword'
import { describeChild } from '@/features/sign-in/proof/describeChild'
import type { RegisterChildModel } from '@/features/sign-in/RegisterChildModel'
import { UsernameInput } from '@/features/sign-in/sign-up/UsernameInput'
import { SureWrite } from '@/ui/controllers/SureWrite'
import { Show } from '@/ui/dialogs/Show'
import { areValid } from '@/ui/form/TextInput'
import { ChildDetailsController } from '../profile/ChildDetailsController'

declare module '@/core/registry' {
  interface Registered {
    /** Lent by the page that asks for the ID, which stays open below the one for the profile. */
    ScanCreateChildController: ScanCreateChildController
  }
}

/** Makes an account for the child whose device is to be linked: first an ID, then a profile. */
export class ScanCreateChildController extends ChildDetailsController {
  readonly usernameController = new UsernameInput()
  readonly password = new NewPassword()
  private readonly registering = new SureWrite<RegisterChildModel>()
  /** Nothing is missing in the profile. */
  @observable accessor isProfileValid = false

  private readonly stop = reaction(
    () => this.inputs.map(({ text }) => text),
    () => this.onFieldsChanged(),
  )

  override onClose(): void {
    super.onClose()
    this.stop()
  }

  async continueRegister(): Promise<void> {
    const isPasswordValid = this.password.validate()
    if (!areValid(this.usernameController) || !isPasswordValid) return
    const entity = await Show.during(() =>
      find('AuthenticateService').verifyChildAccount(this.usernameController.text),
    )
    if (this.checkEntity(entity)) await describeChild('/scanCreateChildProfile')
  }

  /** Each field says what it lacks, whether something was typed or chosen. */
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
