import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { useOnce } from '@/ui/form/useOnce'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { EmailField } from '../EmailField'
import { SignInForm } from '../SignInForm'
import { ParentEmailController } from './ParentEmailController'

/** Asks for an e-mail address before a child is registered. */
export const RegisterParentsEmailPage = observer(function RegisterParentsEmailPage() {
  const next = useArgument('/registerParentsEmail')
  const controller = useController(() => new ParentEmailController())
  const goOn = useOnce(() => controller.continueRegister(next))
  return (
    <>
      <CustomAppBar />
      <SignInForm
        isCentered
        title={t('Parent_email_headline')}
        text={
          <>
            {t('Parent_email_body1')}
            <br />
            {t('Parent_email_body2')}
          </>
        }
      >
        <EmailField controller={controller.emailController} onDone={goOn} />
        <CustomButton isWide onClick={goOn}>
          {t('Continue')}
        </CustomButton>
      </SignInForm>
    </>
  )
})
