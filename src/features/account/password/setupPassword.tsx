import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { SetupPasswordPage } from './SetupPasswordPage'

/** Lets the user set a first password. Resolves to whether it is set. */
export async function setupPassword(phoneNumber: string): Promise<boolean> {
  const isSet = await dialogStack.open<boolean>(
    (close) => <SetupPasswordPage phoneNumber={phoneNumber} onEnd={close} />,
    { form: 'page', label: t('setup_new_password') },
  )
  return isSet === true
}
