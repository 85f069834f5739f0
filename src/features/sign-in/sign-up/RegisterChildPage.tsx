import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { useOnce } from '@/ui/form/useOnce'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useLeave } from '@/ui/page/useLeave'
import { NewPasswordFields } from '../password/NewPasswordFields'
import { SignInForm } from '../SignInForm'
import { RegisterChildController } from './RegisterChildController'
import { UsernameField } from './UsernameField'

/** The first step of registering a child: user name and password. */
export const RegisterChildPage = observer(function RegisterChildPage() {
  const controller = useController(() => new RegisterChildController(), 'RegisterChildController')
  const leave = useLeave(controller)
  const { check, password } = controller
  const goOn = useOnce(() => check.isUsernameAvailable && controller.continueRegister())
  return (
    <>
      <CustomAppBar onBack={leave} />
      <SignInForm isCentered title={t('Child_username_logo1')} text={t('Child_username_logo2')}>
        <UsernameField check={check} hintText={t('enter_child')} prefixImage="user" />
        <NewPasswordFields password={password} onDone={goOn} />
        <CustomButton isWide isWaiting={!check.isUsernameAvailable} onClick={goOn}>
          {t('Continue')}
        </CustomButton>
      </SignInForm>
    </>
  )
})
