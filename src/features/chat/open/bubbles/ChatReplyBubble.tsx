import { observer } from 'mobx-react-lite'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { isHidden } from '../isHidden'
import { useChat } from '../useChat'
import styles from './ChatReplyBubble.module.css'
import { QuotedTile } from './QuotedTile'
import { QuotedWords } from './QuotedWords'

/** The quoted message at the top of a reply. A tap scrolls to it. */
export const ChatReplyBubble = observer(function ChatReplyBubble(props: { quoted: ChatMessage }) {
  const chat = useChat()
  const isMine = chat.isMine(props.quoted)
  // A reply written offline may quote a message that was deleted meanwhile.
  const now = chat.messageController.asNow(props.quoted)
  const quoted = isHidden(now, isMine) ? now : props.quoted
  const hasTile =
    quoted.type === MessageType.image ||
    quoted.type === MessageType.video ||
    (chat.isGroup && quoted.type === MessageType.audio)
  const isDeleted = isHidden(quoted, isMine)
  return (
    <button
      type="button"
      className={`${styles.quote} ${isMine ? styles.mine : ''}`}
      disabled={isDeleted}
      onClick={(event) => {
        event.stopPropagation()
        void chat.messageController.showQuoted(quoted)
      }}
    >
      <QuotedWords message={quoted} author={quoted.sname} />
      {hasTile && !isDeleted && <QuotedTile message={quoted} />}
    </button>
  )
})
