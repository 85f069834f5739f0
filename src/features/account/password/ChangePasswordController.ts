import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { StateController } from '@/ui/controllers/StateController'
import { SureWrite } from '@/ui/controllers/SureWrite'
import { Show } from '@/ui/dialogs/Show'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { areValid, TextInput } from '@/ui/form/TextInput'

/** Changes the signed-in user's password, or sets a first one. Spaces stay as typed. */
export class ChangePasswordController extends StateController {
  readonly currentPassword = new TextInput({ checkEmpty: true, filter: false })
  readonly newPassword = new TextInput({ checkEmpty: true, filter: false })
  readonly confirmPassword = new TextInput({
    filter: false,
    validator: (text) =>
      text && text === this.newPassword.text
        ? undefined
        : t('confirm_password_not_matched_with_password'),
  })
  private readonly saving = new SureWrite()

  /** Then signs out, so that the user signs in with the new password. */
  async changePassword(): Promise<void> {
    if (!areValid(this.currentPassword, this.newPassword, this.confirmPassword)) return
    const isChanged = await this.save(this.currentPassword.text)
    if (isChanged) await find('ProfileController').logout()
  }

  /** Sets a first password for an account without one. Resolves to whether it is set. */
  setupPassword(): Promise<boolean> {
    return this.save('')
  }

  private async save(oldPassword: string): Promise<boolean> {
    const service = find('AuthenticateService')
    const { text } = this.newPassword
    const entity = await Show.during(() =>
      this.saving.send(
        () => service.changePassword(oldPassword, text),
        // Changing the new password into itself succeeds only if it is already the current one.
        () => service.changePassword(text, text),
      ),
    )
    if (!this.checkEntity(entity)) return false
    ToastUtils.showToastSuccess(entity.message || t('success'))
    return true
  }
}
