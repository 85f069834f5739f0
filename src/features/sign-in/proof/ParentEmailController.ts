import { find } from '@/core/registry'
import { EmailInput } from '@/features/account/EmailInput'
import { StateController } from '@/ui/controllers/StateController'
import type { ProfilePage } from './describeChild'

/** Asks an adult for an e-mail address, which a code then proves. */
export class ParentEmailController extends StateController {
  readonly emailController = new EmailInput(
    find('LocalStorage').userEmail || find('Session').userModel?.email,
  )

  /** Goes on with the registration of a child, on this page. */
  async continueRegister(page: ProfilePage): Promise<void> {
    if (!(await this.proveAddress({ isDelete: false }))) return
    const session = find('Session')
    session.keep({ ...session.userModel, isemailverified: true })
    await find('Navigator').replace(page)
  }

  /** The code page itself goes on with the deletion. */
  async deleteChildAccount(): Promise<void> {
    await this.proveAddress({ isDelete: true })
  }

  private async proveAddress({ isDelete }: { isDelete: boolean }): Promise<boolean> {
    if (!this.emailController.validate()) return false
    const email = this.emailController.text
    const code = { email, isPhone: false, isDelete }
    return (await find('Navigator').open('/verifyOtpPage', code)) === true
  }
}
