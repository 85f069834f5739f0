import { find } from '@/core/registry'
import { StateController } from '@/ui/controllers/StateController'
import { SureWrite } from '@/ui/controllers/SureWrite'
import { Show } from '@/ui/dialogs/Show'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { enterAccount } from '../enterAccount'
import { NewPassword } from './NewPassword'

/** Sets a new password for an account whose phone number was verified, and signs in with it. */
export class ForgotPasswordController extends StateController {
  readonly password = new NewPassword()
  private readonly changing = new SureWrite()

  constructor(private readonly phoneNumber: string) {
    super()
  }

  async forgotPassword(): Promise<void> {
    if (!this.password.validate()) return
    await Show.during(async () => {
      const service = find('AuthenticateService')
      const signIn = () => service.login('', this.phoneNumber, this.password.text)
      const changed = await this.changing.send(
        () => service.forgotPassword(this.phoneNumber, this.password.text),
        signIn,
      )
      if (!this.checkEntity(changed)) return
      ToastUtils.showToastSuccess(changed.message)
      if (find('Session').isSignedIn) return find('ProfileController').logout()
      await enterAccount(this, await signIn())
    })
  }
}
