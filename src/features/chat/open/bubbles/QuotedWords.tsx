import { t } from '@/core/texts/translations'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { isHidden } from '../isHidden'
import { useChat } from '../useChat'
import { MessageSummary } from './MessageSummary'
import styles from './QuotedWords.module.css'

/** Who wrote a quoted message, and what it says in a line or two. */
export function QuotedWords({ message, author }: { message: ChatMessage; author: string }) {
  const isMine = useChat().isMine(message)
  return (
    <span className={`${styles.words} ${isMine ? styles.mine : ''}`}>
      <bdi className={styles.author}>{isMine ? t('you') : author}</bdi>
      <span className={styles.summary}>
        {isHidden(message, isMine) ? t('msgdeleted') : <MessageSummary message={message} />}
      </span>
    </span>
  )
}
