import { IonIcon } from '@ionic/react'
import { checkmark } from 'ionicons/icons'
import { Button } from '@/ui/form/Button'
import styles from './SubscriptionField.module.css'

interface Props {
  title?: string
  body?: string
  isChosen?: boolean
  /** Without it there is nothing to choose: the field says what is settled. */
  onTap?: () => unknown
}

/** One thing that a new plan is made of. */
export function SubscriptionField({ title, body, isChosen = true, onTap }: Props) {
  const look = `${styles.field} ${isChosen ? styles.chosen : ''}`
  const content = (
    <>
      <span className={styles.lines}>
        <bdi className={styles.title}>{title}</bdi>
        {body && <bdi className={styles.body}>{body}</bdi>}
      </span>
      <span className={styles.mark}>
        {isChosen && <IonIcon icon={checkmark} aria-hidden="true" />}
      </span>
    </>
  )
  if (!onTap) return <div className={look}>{content}</div>
  return (
    <Button className={look} aria-pressed={isChosen} onClick={() => onTap()}>
      {content}
    </Button>
  )
}
