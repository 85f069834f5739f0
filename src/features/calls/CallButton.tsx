import { IonIcon } from '@ionic/react'
import { Button } from '@/ui/form/Button'
import styles from './CallButton.module.css'

interface Props {
  icon: string
  /** What a screen reader says. */
  label: string
  /** White on blue: it is on. */
  isOn?: boolean
  /** Red ends a call, black leaves one that is over. */
  ends?: 'call' | 'page'
  onClick: () => unknown
}

/** One of the round buttons under a call. */
export function CallButton({ icon, label, isOn, ends, onClick }: Props) {
  const look = ends ? styles[ends] : isOn ? styles.on : ''
  return (
    <Button
      className={`${styles.button} ${look}`}
      aria-label={label}
      aria-pressed={isOn}
      onClick={onClick}
    >
      <IonIcon icon={icon} aria-hidden="true" />
    </Button>
  )
}
