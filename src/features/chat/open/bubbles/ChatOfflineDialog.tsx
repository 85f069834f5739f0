import { refresh, trashOutline } from 'ionicons/icons'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { inBackground } from '@/core/inBackground'
import { Icon } from '@/ui/pictures/Icon'
import styles from './ChatOfflineDialog.module.css'

interface Actions {
  retry: () => Promise<unknown>
  delete: () => Promise<unknown>
}

/** Lets the user resend or delete a message that hasn't reached the server. */
export async function showChatOfflineDialog(actions: Actions): Promise<void> {
  const chosen = await dialogStack.open<keyof Actions>(
    (close) => (
      <div className={styles.choices}>
        <button type="button" onClick={() => close('retry')}>
          <Icon icon={refresh} /> {t('send_again')}
        </button>
        <button type="button" onClick={() => close('delete')}>
          <Icon icon={trashOutline} /> {t('delete')}
        </button>
      </div>
    ),
    { label: t('failed') },
  )
  if (chosen) inBackground(`ChatOfflineDialog.${chosen}`, actions[chosen]())
}
