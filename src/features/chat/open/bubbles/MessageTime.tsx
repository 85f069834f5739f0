import { checkmark, checkmarkDone } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Icon } from '@/ui/pictures/Icon'
import { getMessageTextTimestamp } from '../../chatTimes'
import { MemberAvatar } from '../../people/MemberAvatar'
import type { OpenChat } from '../OpenChat'
import { useChat } from '../useChat'
import styles from './MessageTime.module.css'

/** These still say "delivered" when they are read. Only their icon changes. */
const saysDelivered = new Set<MessageType>([MessageType.text, MessageType.video])

/** The time of a message, and whether it was delivered and read. */
export const MessageTime = observer(function MessageTime({ message }: { message: ChatMessage }) {
  const chat = useChat()
  return (
    <p
      className={`${styles.time} ${chat.isMine(message) ? styles.mine : ''} ${chat.isGroup ? styles.inGroup : ''}`}
    >
      {getMessageTextTimestamp(message.timestamp)}
      {(chat.isMine(message) || tellsAll(chat, message)) && <Receipt message={message} />}
    </p>
  )
})

/**
 * In groups, everybody sees whether texts and voice messages were read. For pictures and videos only
 * the sender does.
 */
const tellsAll = ({ isGroup }: OpenChat, { type }: ChatMessage) =>
  isGroup && type !== MessageType.image && type !== MessageType.video

const Receipt = observer(function Receipt({ message }: { message: ChatMessage }) {
  const chat = useChat()
  if (!message.isDelivered)
    return <span>{t(chat.repository.isOnItsWay(message) ? 'being_sent' : 'failed')}</span>
  const others = chat.readersOf(message).filter((userNo) => userNo !== chat.userNo)
  if (others.length === 0)
    return (
      <span>
        {t('delivered')} <Icon icon={checkmark} />
      </span>
    )
  if (chat.isReadByAll(message)) return <span className={styles.read}>{t('read_by_everyone')}</span>
  if (chat.isGroup) return <Readers userNos={others} />
  return (
    <span className={styles.read}>
      {t(saysDelivered.has(message.type) ? 'delivered' : 'read')}{' '}
      <Icon icon={checkmarkDone} label={t('read')} />
    </span>
  )
})

/** The pictures of the readers, as many as fit beside the time, and the number of the others. */
const Readers = observer(function Readers({ userNos }: { userNos: readonly string[] }) {
  const { people } = useChat()
  const room = Math.floor((innerWidth - 200) / 24)
  const shown = userNos.length > room ? userNos.slice(0, room - 1) : userNos
  return (
    <span className={`${styles.read} ${styles.readers}`}>
      {t('read')}
      {shown.map((userNo) => {
        const member = people.get(userNo)
        if (!member) return <CustomAvatar key={userNo} size={24} />
        return <MemberAvatar key={userNo} member={member} radius={12} />
      })}
      {userNos.length > shown.length && <span>+{userNos.length - shown.length}</span>}
    </span>
  )
})
