import { Button } from './Button'
import styles from './CustomSwitch.module.css'

interface Props {
  value: boolean
  /** Receives the new value. The switch itself moves only when `value` changes. */
  onToggle: (next: boolean) => unknown
  /** What a screen reader says. */
  label: string
}

export function CustomSwitch({ value, onToggle, label }: Props) {
  return (
    <Button
      role="switch"
      aria-checked={value}
      aria-label={label}
      className={styles.switch}
      onClick={() => onToggle(!value)}
    >
      <span className={styles.track} />
    </Button>
  )
}
