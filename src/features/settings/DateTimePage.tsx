import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { SwitchRow } from '@/ui/tiles/SwitchRow'
import styles from './SettingsPage.module.css'

/** The setting for the 24-hour clock. */
export const DateTimePage = observer(function DateTimePage() {
  const storage = find('LocalStorage')
  return (
    <>
      <CustomAppBar title={t('date_time')} />
      <IonContent className={styles.page}>
        <div className={styles.sections}>
          <div className={`${styles.card} ${styles.rows}`}>
            <SwitchRow
              title={t('timeFormat')}
              value={storage.is24HourFormat}
              onToggle={(is24Hour) => storage.set24HourFormat(is24Hour)}
            />
          </div>
        </div>
      </IonContent>
    </>
  )
})
