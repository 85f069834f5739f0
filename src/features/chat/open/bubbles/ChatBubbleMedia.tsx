import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { LottieView } from '@/features/emoji/LottieView'
import { MessageType } from '@/platform/messages/ChatMessage'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import { NotAvailable } from '@/ui/pictures/NotAvailable'
import { openGallery } from '../../gallery/openGallery'
import { copyIn } from '../../messages/mediaCopies'
import { readMedia } from '../../messages/messageContent'
import { isLottieMessage } from '../../messages/newMessage'
import { useChat } from '../useChat'
import { BubbleFrame, ForwardedLabel } from './BubbleFrame'
import type { BubbleProps } from './ChatBubble'
import styles from './ChatBubbleMedia.module.css'
import { useMedia } from './useMedia'

/** The limits of a photo's width divided by its height. Narrower and wider photos get a margin. */
const TALLEST = 9 / 16
const WIDEST = 2.5
/** The proportions of photos that were shown before, to reserve their space while they load. */
const ratios = new Map<string, number>()

/** A photo, which opens in the gallery, or an emoji. Both reserve their space while they load. */
export function ChatBubbleMedia(props: BubbleProps) {
  const { message } = props
  const chat = useChat()
  const { location } = readMedia(message.content)
  const { copy, isLost } = useMedia(message)
  const isEmoji = message.type === MessageType.emoji
  const isAnimated = isLottieMessage(message)
  const hasReactions = (message.reactionEmoji?.reactions.length ?? 0) > 0
  const hasSurround = isEmoji && chat.isGroup && hasReactions
  const lottieUrl = message.metadata?.lottieUrl
  const [aspectRatio, setRatio] = useState(() => ratios.get(location) ?? 1)
  const measure = ({ naturalWidth, naturalHeight }: HTMLImageElement) => {
    if (!naturalWidth || !naturalHeight) return
    const ratio = Math.min(Math.max(naturalWidth / naturalHeight, TALLEST), WIDEST)
    ratios.set(location, ratio)
    setRatio(ratio)
  }
  return (
    <BubbleFrame
      {...props}
      look={hasSurround ? 'filled' : isEmoji ? 'bare' : 'framed'}
      className={hasSurround ? styles.surround : ''}
      onTap={isEmoji ? undefined : () => openGallery(chat, message)}
      hasTime={!isEmoji && chat.isGroup && props.isNewest}
    >
      <div
        className={isEmoji ? styles.emoji : styles.photo}
        style={isEmoji ? undefined : { aspectRatio }}
        onLoadCapture={({ target }) => measure(target as HTMLImageElement)}
      >
        {copy && <LoadFileImage file={copy} label={t('nim')} />}
        {isLost && <NotAvailable />}
        {isAnimated ? (
          <AnimatedEmoji address={typeof lottieUrl === 'string' ? lottieUrl : ''} />
        ) : (
          !copyIn(message) && (
            <CustomCachedNetworkImage
              address={location}
              // The local copy below it already has the label.
              label={copy ? undefined : t(isEmoji ? 'emoji' : 'nim')}
              placeholder={!copy && <IonSpinner name="lines" />}
              errorWidget={!copy && <NotAvailable />}
            />
          )
        )}
        {message.isForward && !(isEmoji && chat.isGroup) && (
          <span className={styles.forwarded}>
            <ForwardedLabel />
          </span>
        )}
      </div>
    </BubbleFrame>
  )
}

/** `LottieView` retries by itself after a failure, and then replaces the placeholder. */
function AnimatedEmoji({ address }: { address: string }) {
  const [state, setState] = useState<'loading' | 'playing' | 'failed'>('loading')
  return (
    <>
      {state === 'loading' && <IonSpinner name="lines" />}
      {state === 'failed' && <NotAvailable />}
      <LottieView
        address={address}
        onLoad={() => setState('playing')}
        onError={() => setState('failed')}
      />
    </>
  )
}
