import { observer } from 'mobx-react-lite'
import { IonSpinner } from '../ionic/IonSpinner'
import { t } from '@/core/texts/translations'
import styles from './ViewStateBusyWidget.module.css'

export const ViewStateBusyWidget = observer(function ViewStateBusyWidget() {
  return (
    <div className={styles.view}>
      <IonSpinner name="lines" aria-label={t('loading')} />
    </div>
  )
})
