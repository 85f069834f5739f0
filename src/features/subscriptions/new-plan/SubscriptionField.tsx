import { checkmark } from 'ionicons/icons'
import { Button } from '@/ui/form/Button'
import { Icon } from '@/ui/pictures/Icon'
import styles from './SubscriptionField.module.css'

interface Props {
  title?: string
  body?: string
  isChosen?: boolean
  /** If missing, the field only shows a fixed value. */
  onTap?: () => unknown
}

/** A field of the form for a new plan, such as the child or the price. */
export function SubscriptionField({ title, body, isChosen = true, onTap }: Props) {
  const look = `${styles.field} ${isChosen ? styles.chosen : ''}`
  const content = (
    <>
      <span className={styles.lines}>
        <bdi className={styles.title}>{title}</bdi>
        {body && <bdi className={styles.body}>{body}</bdi>}
      </span>
      <span className={styles.mark}>{isChosen && <Icon icon={checkmark} />}</span>
    </>
  )
  if (!onTap) return <div className={look}>{content}</div>
  return (
    <Button className={look} aria-pressed={isChosen} onClick={() => onTap()}>
      {content}
    </Button>
  )
}
