import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { LoadImage } from '@/ui/pictures/LoadImage'
import styles from './ReactionEmoji.module.css'
import { useChat } from './useChat'

/** The emoji for reactions, in a message's menu. */
export const ReactionEmoji = observer(function ReactionEmoji() {
  const { menu } = useChat()
  if (menu.reactionEmojis.length === 0) return null
  return (
    <div className={styles.bar}>
      {menu.reactionEmojis.map((emoji, place) => (
        <button
          key={emoji.id ?? place}
          type="button"
          aria-label={`${t('reactions')} ${place + 1}`}
          onClick={() => menu.sendEmojiReply(emoji)}
        >
          <LoadImage
            address={emoji.url}
            placeholder="emoji-normal"
            width={32}
            height={32}
            fit="contain"
          />
        </button>
      ))}
    </div>
  )
})
