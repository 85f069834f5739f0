import { IonIcon } from '@ionic/react'
import { Button } from '../form/Button'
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
    <Button
      className={`icon-button ${styles.button}`}
      aria-label={label}
      aria-haspopup={hasMenu && 'menu'}
      onClick={({ nativeEvent }) => onClick(nativeEvent)}
    >
      <IonIcon icon={icon} aria-hidden="true" />
    </Button>
  )
}
