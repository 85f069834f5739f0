import { SoundPlayerX } from '@/features/media/voice/SoundPlayerX'
import { useChat } from '../useChat'
import { BubbleFrame, ForwardedLabel } from './BubbleFrame'
import type { BubbleProps } from './ChatBubble'
import styles from './ChatBubbleAudio.module.css'
import { useMedia } from './useMedia'

/** A voice message. */
export function ChatBubbleAudio(props: BubbleProps) {
  const { message } = props
  const { isForward, reactionEmoji } = message
  const isMine = useChat().isMine(message)
  const { source } = useMedia(message)
  const hasReactions = (reactionEmoji?.reactions.length ?? 0) > 0
  return (
    <BubbleFrame {...props}>
      <div
        className={`${styles.voice} ${isMine ? '' : styles.theirs} ${hasReactions ? styles.withReactions : ''}`}
      >
        {isForward && <ForwardedLabel />}
        <SoundPlayerX name={message.docId} source={source} />
      </div>
    </BubbleFrame>
  )
}
