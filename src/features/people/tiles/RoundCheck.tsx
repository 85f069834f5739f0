import { checkmark } from 'ionicons/icons'
import { Icon } from '@/ui/pictures/Icon'
import styles from './RoundCheck.module.css'

/**
 * The tick of a selected row. It has no label, since the row itself tells a screen reader whether it is
 * selected.
 */
export function RoundCheck({ isChecked }: { isChecked: boolean }) {
  return (
    <span className={`${styles.mark} ${isChecked ? styles.checked : ''}`}>
      {isChecked && <Icon icon={checkmark} />}
    </span>
  )
}
