import { observer } from 'mobx-react-lite'
import { useChat } from '../useChat'
import type { BubbleProps } from './ChatBubble'
import styles from './GroupNotice.module.css'

/** A group's announcement, between the messages. */
export const GroupNotice = observer(function GroupNotice({ message }: BubbleProps) {
  const text = useChat().noticeOf(message)
  return (
    <p className={styles.notice}>
      <span>{text}</span>
    </p>
  )
})
