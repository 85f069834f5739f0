import type { ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { isHidden } from '../isHidden'
import { useChat } from '../useChat'
import { MessageSummary } from './MessageSummary'
import styles from './QuotedWords.module.css'

interface Props {
  message: ChatMessage
  author: string
  summary?: ReactNode
}

/** The sender and a short form of a quoted message. */
export function QuotedWords({
  message,
  author,
  summary = <MessageSummary message={message} />,
}: Props) {
  const isMine = useChat().isMine(message)
  return (
    <span className={`${styles.words} ${isMine ? styles.mine : ''}`}>
      <bdi className={styles.author}>{isMine ? t('you') : author}</bdi>
      <span className={styles.summary}>
        {isHidden(message, isMine) ? t('msgdeleted') : summary}
      </span>
    </span>
  )
}
