import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { useArgument } from '@/ui/page/PageContext'
import { AccountOwner } from '../AccountOwner'
import { DeleteAccountController } from './DeleteAccountController'
import { DeletionWarning } from './DeletionWarning'

/** Warns before a child's account is deleted. */
export function DeleteChildAccountPage() {
  const child = useArgument('/deleteChildAccountPage')
  const controller = useController(
    () => new DeleteAccountController(child),
    'DeleteAccountController',
  )
  return (
    <DeletionWarning
      controller={controller}
      owner={<AccountOwner avatar={child.avatar} name={child.fullName} username={child.username} />}
      title={t('delete_child_account_title')}
      text={t('delete_child_account_body')}
      confirm={t('delete_child_account_confirmation')}
      onConfirm={verifyParent}
    />
  )
}

/** Sends a code to the parent's e-mail address, and asks for the address if it isn't known. */
function verifyParent(): Promise<unknown> {
  const email = find('LocalStorage').userEmail
  return email
    ? find('Navigator').open('/verifyOtpPage', { email, isPhone: false, isDelete: true })
    : find('Navigator').open('/enterEmailPage')
}
