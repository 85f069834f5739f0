import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { StateController } from '@/ui/controllers/StateController'
import { SureWrite } from '@/ui/controllers/SureWrite'
import { Show } from '@/ui/dialogs/Show'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { areValid, TextInput } from '@/ui/form/TextInput'

/** Gives the signed-in user another password, or a first one. It is sent as it was typed. */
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

  /** With the old password the phone signs in no more, so that the user does it with the new one. */
  async changePassword(): Promise<void> {
    if (!areValid(this.currentPassword, this.newPassword, this.confirmPassword)) return
    const isChanged = await this.save(this.currentPassword.text)
    if (isChanged) await find('ProfileController').logout()
  }

  /** For an account that only another maker's opens so far. True when it has the password now. */
  setupPassword(): Promise<boolean> {
    return this.save('')
  }

  private async save(oldPassword: string): Promise<boolean> {
    const service = find('AuthenticateService')
    const { text } = this.newPassword
    const entity = await Show.during(() =>
      this.saving.send(
        () => service.changePassword(oldPassword, text),
        // Only the password that holds now can be changed into itself.
        () => service.changePassword(text, text),
      ),
    )
    if (!this.checkEntity(entity)) return false
    ToastUtils.showToastSuccess(entity.message || t('success'))
    return true
  }
}
