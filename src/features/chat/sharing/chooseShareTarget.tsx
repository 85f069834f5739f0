import { IonIcon } from '@ionic/react'
import { chatbubblesOutline, close as cross } from 'ionicons/icons'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { Button } from '@/ui/form/Button'
import { IconButton } from '@/ui/page/IconButton'
import styles from './chooseShareTarget.module.css'

type ShareTarget = 'chat'

/** Asks where the shared files shall go. */
export function chooseShareTarget(): Promise<ShareTarget | undefined> {
  return dialogStack.open<ShareTarget>(
    (close) => (
      <div className={styles.sheet}>
        <header>
          <h2>{t('share')}</h2>
          <IconButton icon={cross} label={t('close')} onClick={() => close()} />
        </header>
        <div className={styles.targets}>
          <Button onClick={() => close('chat')}>
            <IonIcon icon={chatbubblesOutline} aria-hidden="true" />
            {t('chat')}
          </Button>
        </div>
      </div>
    ),
    { form: 'sheet', label: t('share') },
  )
}
