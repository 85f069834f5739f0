import { IonIcon } from '@ionic/react'
import { checkmark, checkmarkDone } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { getMessageTextTimestamp } from '../../chatTimes'
import type { ChatStatusData } from '../../private/ChatStatusData'
import { useChat } from '../useChat'
import styles from './MessageTime.module.css'

/** When a message was written, and how far an own one has come. */
export const MessageTime = observer(function MessageTime({ message }: { message: ChatMessage }) {
  const chat = useChat()
  return (
    <p className={`${styles.time} ${chat.isMine(message) ? styles.mine : ''}`}>
      {getMessageTextTimestamp(message.timestamp)}
      {chat.isMine(message) && <Receipt message={message} status={chat.chatStatus} />}
    </p>
  )
})

function Receipt({ message, status }: { message: ChatMessage; status: ChatStatusData }) {
  if (!message.isDelivered) return <span>{t('failed')}</span>
  if (!isRead(message, status))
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

/** The other one looks at the room now, or has done so since. */
function isRead({ timestamp }: ChatMessage, status: ChatStatusData): boolean {
  return status.peerOnline || status.peerLastSeen >= timestamp
}
