import { checkmark } from 'ionicons/icons'
import { Button } from '../form/Button'
import { Icon } from '../pictures/Icon'
import { Picture } from '../pictures/Picture'
import styles from './GuideTile.module.css'

interface Props {
  title?: string
  onTap: () => unknown
  isDone?: boolean
  isHighlighted?: boolean
}

/** A step of a set-up guide. */
export function GuideTile({ title, onTap, isDone, isHighlighted }: Props) {
  return (
    <Button
      className={`${styles.tile} ${isHighlighted ? styles.highlighted : ''}`}
      onClick={() => onTap()}
    >
      <span className={styles.title}>{title}</span>
      {isDone ? (
        <span className={styles.done}>
          <Icon icon={checkmark} />
        </span>
      ) : (
        <Picture name="arrow-right-1" size={20} />
      )}
    </Button>
  )
}
