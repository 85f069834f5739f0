import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { AccountOwner } from '../AccountOwner'
import { DeleteAccountController } from './DeleteAccountController'
import { DeletionWarning } from './DeletionWarning'

/** Warns before the signed-in account is deleted. */
export const DeleteAccountPage = observer(function DeleteAccountPage() {
  const controller = useController(() => new DeleteAccountController(), 'DeleteAccountController')
  const { avatar, username } = find('Session').userModel ?? {}
  return (
    <DeletionWarning
      controller={controller}
      owner={<AccountOwner avatar={avatar} username={username} />}
      title={t('this_will_delete_your_account')}
      text={t('delete_account_dialogue')}
      confirm={t('delete_my_account_now')}
      onConfirm={() => find('Navigator').open('/enterPhoneNumPage')}
    />
  )
})
