import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { Picture } from '@/ui/pictures/Picture'
import styles from './KnockCard.module.css'
import { remainingTime } from './knockRules'
import { Sender } from './Sender'

interface Props {
  message: ChatMessage
  text: string
  /** In milliseconds; nothing is said of what has no end. */
  left: number
  /** What lies behind may shimmer through. */
  isVeil?: boolean
}

/** Who knocks, and how long an answer is waited for. */
export function KnockCard({ message, text, left, isVeil = false }: Props) {
  return (
    <span className={styles.card}>
      <Picture name="kk-background" className={isVeil ? styles.veil : undefined} />
      <span className={styles.words}>
        <Sender message={message} />
        <b>{text}</b>
        {left < Infinity && <small>{remainingTime(left)}</small>}
      </span>
    </span>
  )
}
