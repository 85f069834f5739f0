import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { useOnce } from '@/ui/form/useOnce'
import { useArgument } from '@/ui/page/PageContext'
import { SignInForm } from '../SignInForm'
import { ForgotPasswordController } from './ForgotPasswordController'
import { NewPasswordFields } from './NewPasswordFields'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The verified phone number, with its dial code. */
    '/forgotPasswordPage': string
  }
}

export const ForgotPasswordPage = observer(function ForgotPasswordPage() {
  const phoneNumber = useArgument('/forgotPasswordPage')
  const controller = useController(() => new ForgotPasswordController(phoneNumber))
  const save = useOnce(() => controller.forgotPassword())
  return (
    <SignInForm title={t('forgot_password')}>
      <NewPasswordFields password={controller.password} onDone={save} />
      <CustomButton isWide onClick={save}>
        {t('confirm')}
      </CustomButton>
      <CustomButton
        look="flat"
        isSmall
        onClick={() => find('Navigator').backFrom('/forgotPasswordPage')}
      >
        <u>{t('back')}</u>
      </CustomButton>
    </SignInForm>
  )
})
