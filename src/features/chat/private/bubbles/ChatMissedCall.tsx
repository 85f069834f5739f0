import { call } from 'ionicons/icons'
import { useRef } from 'react'
import { t } from '@/core/texts/translations'
import { Icon } from '@/ui/pictures/Icon'
import { getMessageTextTimestamp } from '../../chatTimes'
import { decodeContent } from '../../messages/messageContent'
import type { BubbleProps } from '../../open/bubbles/ChatBubble'
import { useChat } from '../../open/useChat'
import styles from './ChatMissedCall.module.css'

/** Other apps may use a word of their own for the kind of call. */
const kindOf = (word: string): string =>
  word === 'voice' || word === 'video' ? t(`missed_call_${word}`) : word

/** Shows that the user has missed a call. */
export function ChatMissedCall({ message }: BubbleProps) {
  const chat = useChat()
  const line = useRef<HTMLButtonElement>(null)
  const { rd, content, timestamp } = message
  if (rd || chat.isMine(message)) return null
  const text = t('missed_call_at')
    .replace('@call_type', () => kindOf(decodeContent(content)))
    .replace('@time', () => getMessageTextTimestamp(timestamp))
  return (
    <button
      ref={line}
      type="button"
      className={styles.call}
      onClick={() => chat.menu.openReplyMenu({ message, isMine: false, element: line.current! })}
    >
      <Icon icon={call} />
      <span dir="auto">{text}</span>
    </button>
  )
}
