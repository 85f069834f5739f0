import { IonIcon } from '@ionic/react'
import styles from './IconButton.module.css'

interface Props {
  icon: string
  /** What a screen reader says. */
  label: string
  onClick: () => unknown
}

export function IconButton({ icon, label, onClick }: Props) {
  return (
    <button
      type="button"
      className={styles.button}
      aria-label={label}
      onClick={() => void onClick()}
    >
      <IonIcon icon={icon} aria-hidden="true" />
    </button>
  )
}
