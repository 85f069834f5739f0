import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { Picture } from '@/ui/pictures/Picture'
import styles from './KnockCard.module.css'
import { remainingTime } from './knockRules'
import { Sender } from './Sender'

interface Props {
  message: ChatMessage
  text: string
  /** ms until the knock or its answer expires. Infinity isn't shown. */
  left: number
  /** Translucent, above a blurred picture. */
  isVeil?: boolean
}

/** Shows who knocks or answers, and the remaining time. */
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
