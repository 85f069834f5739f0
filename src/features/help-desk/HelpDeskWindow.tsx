import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import styles from './HelpDeskWindow.module.css'

/** Ends when the user closes the conversation. */
export async function openHelpDeskWindow(address: string): Promise<void> {
  await dialogStack.open(
    (close) => (
      <div className={styles.window}>
        <CustomAppBar title={t('helpdesk')} onBack={() => close()} />
        <iframe className={styles.conversation} title={t('helpdesk')} src={address} />
      </div>
    ),
    { form: 'page', label: t('helpdesk') },
  )
}
