import { IonIcon } from '@ionic/react'
import styles from './IconButton.module.css'

interface Props {
  icon: string
  /** What a screen reader says. */
  label: string
  hasMenu?: boolean
  onClick: (event: Event) => unknown
}

export function IconButton({ icon, label, hasMenu, onClick }: Props) {
  return (
    <button
      type="button"
      className={styles.button}
      aria-label={label}
      aria-haspopup={hasMenu && 'menu'}
      onClick={({ nativeEvent }) => void onClick(nativeEvent)}
    >
      <IonIcon icon={icon} aria-hidden="true" />
    </button>
  )
}
