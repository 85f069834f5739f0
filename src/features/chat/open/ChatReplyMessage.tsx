import { close } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { Icon } from '@/ui/pictures/Icon'
import { QuotedTile } from './bubbles/QuotedTile'
import { QuotedWords } from './bubbles/QuotedWords'
import styles from './ChatReplyMessage.module.css'
import { useChat } from './useChat'

/** The message that the user is replying to, above the input bar. */
export const ChatReplyMessage = observer(function ChatReplyMessage(props: {
  message: ChatMessage
}) {
  const { message } = props
  const chat = useChat()
  const isMine = chat.isMine(message)
  const author = (chat.isGroup && message.sname) || chat.nameOf(message.from)
  return (
    <div className={`${styles.preview} ${isMine ? styles.mine : ''}`}>
      <QuotedWords message={message} author={author} />
      <QuotedTile message={message} />
      <button
        type="button"
        className="icon-button"
        aria-label={t('close')}
        onPointerDown={(event) => event.preventDefault()}
        onClick={() => chat.keyboardController.clearReplyMessage()}
      >
        <Icon icon={close} />
      </button>
    </div>
  )
})
