import { BubbleFrame, ForwardedLabel } from '../../open/bubbles/BubbleFrame'
import type { BubbleProps } from '../../open/bubbles/ChatBubble'
import styles from '../../open/bubbles/ChatBubbleText.module.css'
import { ChatReplyBubble } from '../../open/bubbles/ChatReplyBubble'
import { useChat } from '../../open/useChat'
import { customMessage } from '../../messages/customMessage'
import { showMessageMenu } from './showMessageMenu'

/** A text that the peer's app or watch has sent inside a record. */
export function ChatBubbleCustom(props: BubbleProps) {
  const { message } = props
  const { isReply, replyToMsgDoc, isForward } = message
  const chat = useChat()
  return (
    <BubbleFrame {...props} onLongPress={() => showMessageMenu(chat, message)}>
      {isReply && replyToMsgDoc && <ChatReplyBubble quoted={replyToMsgDoc} />}
      <div className={styles.text}>
        {isForward && <ForwardedLabel />}
        <span className={styles.words} dir="auto">
          {customMessage(message.content)}
        </span>
      </div>
    </BubbleFrame>
  )
}
