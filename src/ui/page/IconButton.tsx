import { Button } from '../form/Button'
import { Icon } from '../pictures/Icon'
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
      <Icon icon={icon} />
    </Button>
  )
}
