import { observer } from 'mobx-react-lite'
import { dateLocale } from '@/core/dates/localForm'
import { find } from '@/core/registry'
import { keepMouseFromSheet } from '@/ui/dialogs/keepMouseFromSheet'
import { IonDatetime } from '@/ui/ionic/IonDatetime'
import type { TimeOfDay } from './timeOfDay'
import styles from './TimeWheel.module.css'

interface Props {
  label: string
  value: TimeOfDay
  onChange: (time: TimeOfDay) => void
}

/** A wheel to choose a time, with 24 or 12 hours as the user prefers. */
export const TimeWheel = observer(function TimeWheel({ label, value, onChange }: Props) {
  return (
    <IonDatetime
      ref={keepMouseFromSheet}
      className={styles.wheel}
      aria-label={label}
      presentation="time"
      preferWheel
      size="cover"
      locale={dateLocale()}
      hourCycle={find('LocalStorage').is24HourFormat ? 'h23' : 'h12'}
      value={value}
      // The value may also contain a date.
      onIonChange={({ detail }) => onChange(/\d\d:\d\d/.exec(String(detail.value))![0])}
    />
  )
})
