import { IonSpinner } from '@ionic/react'
import { t } from '@/core/texts/translations'
import styles from './ViewStateBusyWidget.module.css'

export function ViewStateBusyWidget() {
  return (
    <div className={styles.view}>
      <IonSpinner name="lines" aria-label={t('loading')} />
    </div>
  )
}
