import { IonIcon } from '@ionic/react'
import { checkmark, checkmarkDone } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { getMessageTextTimestamp } from '../../chatTimes'
import { useChat } from '../useChat'
import styles from './MessageTime.module.css'

/** When a message was written, and how far an own one has come. */
export const MessageTime = observer(function MessageTime({ message }: { message: ChatMessage }) {
  const chat = useChat()
  return (
    <p className={`${styles.time} ${chat.isMine(message) ? styles.mine : ''}`}>
      {getMessageTextTimestamp(message.timestamp)}
      {chat.isMine(message) && (
        <Receipt message={message} isRead={chat.readersOf(message).length > 0} />
      )}
    </p>
  )
})

function Receipt({ message, isRead }: { message: ChatMessage; isRead: boolean }) {
  if (!message.isDelivered) return <span>{t('failed')}</span>
  if (!isRead)
    return (
      <span>
        {t('delivered')} <IonIcon icon={checkmark} aria-hidden="true" />
      </span>
    )
  return (
    <span className={styles.read}>
      {t(message.type === MessageType.text ? 'delivered' : 'read')}{' '}
      <IonIcon icon={checkmarkDone} aria-label={t('read')} />
    </span>
  )
}
