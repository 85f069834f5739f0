import { find } from '@/core/registry'
import { EmailInput } from '@/features/account/EmailInput'
import { StateController } from '@/ui/controllers/StateController'
import type { ProfilePage } from './describeChild'

/** Asks an adult for an e-mail address and verifies it with a code. */
export class ParentEmailController extends StateController {
  readonly emailController = new EmailInput(
    find('LocalStorage').userEmail || find('Session').userModel?.email,
  )

  /** Verifies the address, and then opens `page` to register a child. */
  async continueRegister(page: ProfilePage): Promise<void> {
    if (!(await this.proveAddress({ isDelete: false }))) return
    const session = find('Session')
    session.keep({ ...session.userModel, isemailverified: true })
    await find('Navigator').replace(page)
  }

  /** Verifies the address. The page for the code then deletes the child's account. */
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
