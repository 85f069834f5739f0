import { Button } from '@/ui/form/Button'
import { Icon } from '@/ui/pictures/Icon'
import styles from './CallButton.module.css'

interface Props {
  icon: string
  /** For screen readers. */
  label: string
  /** Switched on, which is shown as white on blue. */
  isOn?: boolean
  /** Ends the call (red), or closes the page of a call that is over (black). */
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
      <Icon icon={icon} />
    </Button>
  )
}
