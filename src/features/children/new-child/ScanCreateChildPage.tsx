import { t } from '@/core/texts/translations'
import { NewPasswordFields } from '@/features/sign-in/password/NewPasswordFields'
import { SignInForm } from '@/features/sign-in/SignInForm'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomTextField } from '@/ui/form/CustomTextField'
import { useOnce } from '@/ui/form/useOnce'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useLeave } from '@/ui/page/useLeave'
import { ScanCreateChildController } from './ScanCreateChildController'

/** Asks for the ID and password of a new child who gets a device. */
export function ScanCreateChildPage() {
  const controller = useController(
    () => new ScanCreateChildController(),
    'ScanCreateChildController',
  )
  const leave = useLeave(controller)
  const goOn = useOnce(() => controller.continueRegister())
  return (
    <>
      <CustomAppBar onBack={leave} />
      <SignInForm isCentered title={t('zorvan_child_id')} text={t('Child_username_logo2')}>
        <CustomTextField
          controller={controller.usernameController}
          hintText={t('enter_zorvan_id')}
          autoComplete="username"
          prefixImage="fingerprint_scan"
        />
        <NewPasswordFields password={controller.password} onDone={goOn} />
        <CustomButton isWide onClick={goOn}>
          {t('Continue')}
        </CustomButton>
      </SignInForm>
    </>
  )
}
