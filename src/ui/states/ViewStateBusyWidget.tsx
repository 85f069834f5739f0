import { observer } from 'mobx-react-lite'
import { IonSpinner } from '../ionic/IonSpinner'
import { t } from '@/core/texts/translations'
import { useIsLate } from './useIsLate'
import styles from './ViewStateBusyWidget.module.css'

interface Props {
  /** ms before the spinner appears. Most content loads faster, and drawing it would delay the page. */
  patience?: number
}

export const ViewStateBusyWidget = observer(function ViewStateBusyWidget(props: Props) {
  const isLate = useIsLate(props.patience ?? 180)
  return (
    <div className={styles.view}>
      {isLate && <IonSpinner name="lines" aria-label={t('loading')} />}
    </div>
  )
})
