import { observer } from 'mobx-react-lite'
import { useChat } from '../useChat'
import type { BubbleProps } from './ChatBubble'
import { ChatDateReceipt } from './ChatDateReceipt'
import styles from './GroupNotice.module.css'

/** What a group says of itself, between the messages. */
export const GroupNotice = observer(function GroupNotice({ message, isFirstOfDay }: BubbleProps) {
  const text = useChat().noticeOf(message)
  return (
    <>
      {isFirstOfDay && <ChatDateReceipt timestamp={message.timestamp} />}
      <p className={styles.notice}>
        <span dir="auto">{text}</span>
      </p>
    </>
  )
})
