import { IonIcon } from '@ionic/react'
import { checkmark } from 'ionicons/icons'
import styles from './RoundCheck.module.css'

/** The mark of a row that can be ticked; the row itself says so to a screen reader. */
export function RoundCheck({ isChecked }: { isChecked: boolean }) {
  return (
    <span className={`${styles.mark} ${isChecked ? styles.checked : ''}`}>
      {isChecked && <IonIcon icon={checkmark} aria-hidden="true" />}
    </span>
  )
}
