import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { DateManager } from '@/core/dates/DateManager'
import { t } from '@/core/texts/translations'
import type { ChatMessage, SingleReaction } from '@/platform/messages/ChatMessage'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { LoadImage } from '@/ui/pictures/LoadImage'
import type { OpenChat } from '../OpenChat'
import { useChat } from '../useChat'
import styles from './ReactionPill.module.css'

interface Props {
  reactions: readonly SingleReaction[]
  message: ChatMessage
}

/** Reactions shown below a message. More wouldn't fit below a short one. */
const MOST_PICTURES = 5

/** The reactions to a message. A tap shows who has reacted, and lets users remove their own. */
export const ReactionPill = observer(function ReactionPill({ reactions, message }: Props) {
  const chat = useChat()
  const count = reactions.length
  const shown = reactions.slice(0, MOST_PICTURES)
  const names = reactions.map(({ userId }) =>
    userId === chat.userNo ? t('you') : chat.nameOf(userId),
  )
  const open = async () => {
    const isTakenBack = await dialogStack.open<boolean>(
      (close) => <Reactions reactions={reactions} chat={chat} onTakeBack={() => close(true)} />,
      { form: 'sheet', label: t('reactions') },
    )
    if (isTakenBack) chat.react(message)
  }
  return (
    <button
      type="button"
      className={`${styles.pill} ${chat.isMine(message) ? styles.mine : ''}`}
      style={{ width: count > 1 ? 20 + 20 * shown.length : 24 }}
      aria-label={`${t('reactions')}: ${count} (${names.join(', ')})`}
      onClick={(event) => {
        event.stopPropagation()
        void open()
      }}
    >
      {shown.map(({ userId, emoji }) => (
        <ReactionPicture key={userId} emoji={emoji} size={16} />
      ))}
      {count > 1 && <span>{count}</span>}
    </button>
  )
})

const ReactionPicture = ({ emoji, size }: { emoji: string; size: number }) => (
  <LoadImage address={emoji} placeholder="emoji-normal" width={size} height={size} fit="contain" />
)

interface ReactionsProps {
  reactions: readonly SingleReaction[]
  chat: OpenChat
  onTakeBack: () => void
}

const Reactions = observer(function Reactions({ reactions, chat, onTakeBack }: ReactionsProps) {
  return (
    <ul className={styles.reactions}>
      {reactions.map(({ userId, emoji, time }) => {
        const isOwn = userId === chat.userNo
        const row = (
          <>
            <CustomAvatar size={40} avatar={chat.people.get(userId)?.avatar} />
            <span className={styles.who}>
              <bdi>{isOwn ? t('you') : chat.nameOf(userId)}</bdi>
              <small>
                {DateManager.timeAgoIfKnown(time, find('NetworkTime').now())}
                {isOwn && ` · ${t('take_reaction_back')}`}
              </small>
            </span>
            <ReactionPicture emoji={emoji} size={30} />
          </>
        )
        return (
          <li key={userId}>
            {isOwn ? (
              <button type="button" className={styles.row} onClick={onTakeBack}>
                {row}
              </button>
            ) : (
              <div className={styles.row}>{row}</div>
            )}
          </li>
        )
      })}
    </ul>
  )
})
