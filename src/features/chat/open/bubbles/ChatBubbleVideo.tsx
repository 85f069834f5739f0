import { playCircle } from 'ionicons/icons'
import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { FirstFrame } from '@/features/media/players/FirstFrame'
import { firstFrames } from '@/features/media/players/FirstFrames'
import { Icon } from '@/ui/pictures/Icon'
import { readMedia } from '../../messages/messageContent'
import { openGallery } from '../../gallery/openGallery'
import { useChat } from '../useChat'
import { BubbleFrame, ForwardedLabel } from './BubbleFrame'
import type { BubbleProps } from './ChatBubble'
import styles from './ChatBubbleMedia.module.css'
import { filmRatio } from './filmRatio'
import { useMedia } from './useMedia'

/** The first frame of a video. A tap plays it in the gallery. */
export function ChatBubbleVideo(props: BubbleProps) {
  const { message } = props
  const chat = useChat()
  const { source } = useMedia(message)
  const { location, information } = readMedia(message.content)
  // Uses the proportions that the sender has given until the first frame is known.
  const [aspectRatio, setRatio] = useState(() => {
    const frame = firstFrames.peek(location)
    return frame ? frame.width / frame.height : filmRatio(information)
  })
  const hasReactions = (message.reactionEmoji?.reactions.length ?? 0) > 0
  const hasSurround = hasReactions && (chat.isGroup || chat.isMine(message))
  return (
    <BubbleFrame
      {...props}
      look={hasSurround ? 'filled' : 'framed'}
      className={hasSurround ? styles.surround : ''}
      onTap={() => openGallery(chat, message)}
      hasTime={props.isNewest}
    >
      <div
        className={`${styles.film} ${aspectRatio ? '' : styles.unknown}`}
        style={{ aspectRatio }}
      >
        <FirstFrame name={location} source={source} onRatio={setRatio} />
        <Icon icon={playCircle} className={styles.play} label={t('nvm')} />
        {message.isForward && (
          <span className={styles.forwarded}>
            <ForwardedLabel />
          </span>
        )}
      </div>
    </BubbleFrame>
  )
}
