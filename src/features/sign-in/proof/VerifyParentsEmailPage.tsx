import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { useOnce } from '@/ui/form/useOnce'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { EmailField } from '../EmailField'
import { SignInForm } from '../SignInForm'
import { ParentEmailController } from './ParentEmailController'

/** Asks for an e-mail address before a child's account is deleted. */
export const VerifyParentsEmailPage = observer(function VerifyParentsEmailPage() {
  const controller = useController(() => new ParentEmailController())
  const goOn = useOnce(() => controller.deleteChildAccount())
  return (
    <>
      <CustomAppBar />
      <SignInForm title={t('enter_parent_email')}>
        <EmailField controller={controller.emailController} onDone={goOn} />
        <CustomButton isWide onClick={goOn}>
          {t('continue_')}
        </CustomButton>
      </SignInForm>
    </>
  )
})
