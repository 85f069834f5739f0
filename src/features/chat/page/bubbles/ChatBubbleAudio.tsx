import { isCopy } from '../../mediaCopies'
import { readMedia } from '../../messageContent'
import { useChat } from '../useChat'
import { BubbleFrame, ForwardedLabel } from './BubbleFrame'
import type { BubbleProps } from './ChatBubble'
import styles from './ChatBubbleAudio.module.css'
import { SoundPlayerX } from './SoundPlayerX'
import { useMediaCopy } from './useMediaCopy'

/** A voice message. */
export function ChatBubbleAudio(props: BubbleProps) {
  const { content, isForward, reactionEmoji } = props.message
  const isMine = useChat().isMine(props.message)
  const { location } = readMedia(content)
  const copy = useMediaCopy(location)
  const hasReactions = (reactionEmoji?.reactions.length ?? 0) > 0
  return (
    <BubbleFrame {...props}>
      <div
        className={`${styles.voice} ${isMine ? '' : styles.theirs} ${hasReactions ? styles.withReactions : ''}`}
      >
        {isForward && <ForwardedLabel />}
        <SoundPlayerX source={isCopy(location) ? copy : location} />
      </div>
    </BubbleFrame>
  )
}
