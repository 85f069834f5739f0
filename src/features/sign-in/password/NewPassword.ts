import { t } from '@/core/texts/translations'
import { areValid, TextInput } from '@/ui/form/TextInput'

/** A new password, typed twice. */
export class NewPassword {
  readonly passwordController = new TextInput({ checkEmpty: true, filter: false })
  readonly confirmPasswordController = new TextInput({
    checkEmpty: true,
    filter: false,
    validator: (text) =>
      text === this.text ? undefined : t('confirm_password_not_matched_with_password'),
  })

  get text(): string {
    return this.passwordController.text
  }

  validate(): boolean {
    return areValid(this.passwordController, this.confirmPasswordController)
  }
}
