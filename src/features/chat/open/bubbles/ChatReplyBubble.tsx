import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { readMedia } from '../../messages/messageContent'
import { isHidden } from '../isHidden'
import { useChat } from '../useChat'
import styles from './ChatReplyBubble.module.css'
import { QuotedWords } from './QuotedWords'

/** The quoted message at the top of its answer; a tap leads to it. */
export function ChatReplyBubble({ quoted }: { quoted: ChatMessage }) {
  const chat = useChat()
  const isMine = chat.isMine(quoted)
  const { type, content } = quoted
  const isDeleted = isHidden(quoted, isMine)
  const { location } = readMedia(content)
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
      {type === MessageType.image && !isDeleted && location.startsWith('http') && (
        <CustomCachedNetworkImage address={location} width={48} height={48} />
      )}
    </button>
  )
}
