import { t } from '@/core/texts/translations'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { readMedia } from '../../messageContent'
import { useChat } from '../useChat'
import styles from './ChatReplyBubble.module.css'
import { MessageSummary } from './MessageSummary'

/** The quoted message at the top of its answer; a tap leads to it. */
export function ChatReplyBubble({ quoted }: { quoted: ChatMessage }) {
  const chat = useChat()
  const isMine = chat.isMine(quoted)
  const { sd, rd, sname, type, content } = quoted
  const isDeleted = isMine ? sd : rd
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
      <span className={styles.words}>
        <bdi className={styles.author}>{isMine ? t('you') : sname}</bdi>
        <span className={styles.summary}>
          {isDeleted ? t('msgdeleted') : <MessageSummary message={quoted} />}
        </span>
      </span>
      {type === MessageType.image && !isDeleted && location.startsWith('http') && (
        <CustomCachedNetworkImage address={location} width={48} height={48} />
      )}
    </button>
  )
}
