import { t } from '@/core/texts/translations'
import { CustomTextField } from '@/ui/form/CustomTextField'
import type { NewPassword } from './NewPassword'

interface Props {
  password: NewPassword
  /** Called on Enter. Set it if these are the last fields. */
  onDone?: () => unknown
}

export function NewPasswordFields({ password, onDone }: Props) {
  return (
    <>
      <CustomTextField
        controller={password.passwordController}
        hintText={t('password')}
        type="password"
        autoComplete="new-password"
        prefixImage="lock-alt"
      />
      <CustomTextField
        controller={password.confirmPasswordController}
        hintText={t('confirm_password')}
        type="password"
        autoComplete="new-password"
        prefixImage="lock-alt"
        onDone={onDone}
      />
    </>
  )
}
