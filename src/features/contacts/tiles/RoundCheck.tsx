import { IonIcon } from '@ionic/react'
import { checkmark } from 'ionicons/icons'
import styles from './RoundCheck.module.css'

/**
 * The tick of a selected row. It has no label, since the row itself tells a screen reader whether it is
 * selected.
 */
export function RoundCheck({ isChecked }: { isChecked: boolean }) {
  return (
    <span className={`${styles.mark} ${isChecked ? styles.checked : ''}`}>
      {isChecked && <IonIcon icon={checkmark} aria-hidden="true" />}
    </span>
  )
}
