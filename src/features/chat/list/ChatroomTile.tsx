import { alertCircle, timeOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { CustomImageBox } from '@/ui/pictures/CustomImageBox'
import { Picture } from '@/ui/pictures/Picture'
import { shortCount } from '@/ui/tiles/shortCount'
import { useLongPress } from '@/ui/tiles/useLongPress'
import { useTimely } from '@/ui/tiles/useTimely'
import { Button } from '@/ui/form/Button'
import { Icon } from '@/ui/pictures/Icon'
import type { ChatroomTileController } from './ChatroomTileController'
import { getTime } from '../chatTimes'
import styles from './ChatroomTile.module.css'
import { showRecentChatsDialog } from './showRecentChatsDialog'
import type { RecentChatsPageController } from './RecentChatsPageController'

interface Props {
  tile: ChatroomTileController
  controller: RecentChatsPageController
}

/** One chat of the list. A tap opens it; a long press offers what can be done with it. */
export const ChatroomTile = observer(function ChatroomTile({ tile, controller }: Props) {
  const { chatroom, username, avatar, lastMessage, unreadMessages } = tile
  const { timestamp } = lastMessage
  const time = useTimely(() => (timestamp > 0 ? getTime(timestamp) : ''))
  const unsent = find('UnsentChats').stateOf(chatroom.roomname)
  const press = useLongPress(() => showRecentChatsDialog(tile, controller))
  return (
    <Button className={styles.tile} onClick={() => controller.openChat(tile)} {...press}>
      <CustomImageBox
        size={64}
        shape="circle"
        address={avatar}
        placeholder={chatroom.isgroup ? 'chat-group-icon' : 'avatar'}
      />
      <span className={styles.text}>
        <span className={styles.name} dir="auto">
          {username}
        </span>
        {/* Notices of a group are in the reader's language, even if they begin with a foreign name. */}
        <span className={styles.message} dir={lastMessage.notice ? undefined : 'auto'}>
          {controller.lastWords(tile)}
        </span>
      </span>
      <span className={styles.end}>
        <span className={styles.time}>{time}</span>
        <span className={styles.marks}>
          {unsent === 'waiting' && (
            <Icon icon={timeOutline} className={styles.waiting} label={t('being_sent')} />
          )}
          {unsent === 'failed' && (
            <Icon icon={alertCircle} className={styles.unsent} label={t('failed')} />
          )}
          {chatroom.pinned && <Picture name="pin-chat-solid" size={20} label={t('chat_pinned')} />}
          {chatroom.muted && <Picture name="mute-chat-solid" size={20} label={t('chat_muted')} />}
          {unreadMessages > 0 && (
            <span className={styles.unread}>
              <span className="only-heard">{t('unread_messages')}</span>
              {shortCount(unreadMessages)}
            </span>
          )}
        </span>
      </span>
    </Button>
  )
})
