import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { chooseInterval } from '../time-slots/chooseInterval'
import rows from '../time-slots/ControlSetupPage.module.css'
import { SetupRow } from '../time-slots/SetupRow'
import { showTimePicker } from '../time-slots/showTimePicker'
import { displayTime, timeNow } from '../time-slots/timeOfDay'
import styles from './FrequencySetupPage.module.css'

const FROM_SATURDAY = [
  'saturday',
  'sunday',
  'monday',
  'tuesday',
  'wednesday',
  'thursday',
  'friday',
] as const

/** Shows how tracking times can be set, but saves nothing. `ControlSetupPage` does. */
export const FrequencySetupPage = observer(function FrequencySetupPage() {
  const [times, setTimes] = useState<{ from: string; to: string }>()
  const [interval, setInterval] = useState<number>()
  const chooseTimes = async () => {
    const chosen = await showTimePicker(
      t('tracking_time'),
      times ?? { from: timeNow(), to: timeNow() },
    )
    if (chosen) setTimes(chosen)
  }
  const changeInterval = async () => {
    const minutes = await chooseInterval(interval)
    if (minutes) setInterval(minutes)
  }
  return (
    <>
      <CustomAppBar title={t('frequency_setup')} />
      <IonContent>
        <label className={rows.field}>
          <span>{t('label')}</span>
          <input placeholder={t('enter_label')} />
        </label>
        <SetupRow
          name={t('tracking_time')}
          value={times ? `${displayTime(times.from)} - ${displayTime(times.to)}` : ''}
          onTap={chooseTimes}
        />
        <SetupRow
          name={t('interval')}
          value={interval ? `${interval}${t('min')}` : ''}
          onTap={changeInterval}
        />
        <fieldset className={styles.days}>
          <legend>{t('repeat')}</legend>
          {FROM_SATURDAY.map((day) => (
            <label key={day}>
              <span>{t(day)}</span>
              <input type="checkbox" />
            </label>
          ))}
        </fieldset>
      </IonContent>
    </>
  )
})
