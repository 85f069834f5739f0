import { IonIcon } from '@ionic/react'
import { checkmark, checkmarkDone } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { getMessageTextTimestamp } from '../../chatTimes'
import { MemberAvatar } from '../../people/MemberAvatar'
import { useChat } from '../useChat'
import styles from './MessageTime.module.css'

/** When a message was written, and how far an own one has come. */
export const MessageTime = observer(function MessageTime({ message }: { message: ChatMessage }) {
  const chat = useChat()
  return (
    <p
      className={`${styles.time} ${chat.isMine(message) ? styles.mine : ''} ${chat.isGroup ? styles.inGroup : ''}`}
    >
      {getMessageTextTimestamp(message.timestamp)}
      {chat.isMine(message) && <Receipt message={message} />}
    </p>
  )
})

const Receipt = observer(function Receipt({ message }: { message: ChatMessage }) {
  const chat = useChat()
  if (!message.isDelivered)
    return <span>{t(chat.repository.isOnItsWay(message) ? 'being_sent' : 'failed')}</span>
  const readers = chat.readersOf(message)
  if (readers.length === 0)
    return (
      <span>
        {t('delivered')} <IonIcon icon={checkmark} aria-hidden="true" />
      </span>
    )
  if (chat.isGroup) return <Readers userNos={readers} />
  return (
    <span className={styles.read}>
      {t(message.type === MessageType.text ? 'delivered' : 'read')}{' '}
      <IonIcon icon={checkmarkDone} aria-label={t('read')} />
    </span>
  )
})

/** Who of a group has read a message, unless it is everybody. */
const Readers = observer(function Readers({ userNos }: { userNos: readonly string[] }) {
  const { people } = useChat()
  if (userNos.length === people.size - 1)
    return <span className={styles.read}>{t('read_by_everyone')}</span>
  return (
    <span className={`${styles.read} ${styles.readers}`}>
      {t('read')}
      {userNos.map((userNo) => (
        <MemberAvatar key={userNo} member={people.get(userNo)!} radius={12} />
      ))}
    </span>
  )
})
