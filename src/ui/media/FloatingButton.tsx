import { Button } from '../form/Button'
import { Icon } from '../pictures/Icon'
import styles from './FloatingButton.module.css'

interface Props {
  icon: string
  /** What a screen reader says. */
  label: string
  /** Sets its position. */
  className?: string
  onClick: () => unknown
}

/** A button above a picture or video. */
export function FloatingButton({ icon, label, className = '', onClick }: Props) {
  return (
    <Button className={`${styles.button} ${className}`} aria-label={label} onClick={onClick}>
      <Icon icon={icon} />
    </Button>
  )
}
