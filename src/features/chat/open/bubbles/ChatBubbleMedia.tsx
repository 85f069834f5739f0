import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { LottieView } from '@/features/emoji/LottieView'
import { MessageType } from '@/platform/messages/ChatMessage'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { showFullScreenImage } from '@/ui/media/FullScreenImage'
import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import { Picture } from '@/ui/pictures/Picture'
import { copyIn } from '../../messages/mediaCopies'
import { readMedia } from '../../messages/messageContent'
import { isLottieMessage } from '../../messages/newMessage'
import { BubbleFrame, ForwardedLabel } from './BubbleFrame'
import type { BubbleProps } from './ChatBubble'
import styles from './ChatBubbleMedia.module.css'
import { useMediaCopy } from './useMediaCopy'

/** A photo, which a tap shows in full, or an emoji. Both keep their place free while they load. */
export function ChatBubbleMedia(props: BubbleProps) {
  const { message } = props
  const { location } = readMedia(message.content)
  const copy = useMediaCopy(message)
  const isEmoji = message.type === MessageType.emoji
  const isAnimated = isLottieMessage(message)
  const lottieUrl = message.metadata?.lottieUrl
  return (
    <BubbleFrame
      {...props}
      look="bare"
      className={isEmoji ? styles.emoji : styles.photo}
      onTap={isEmoji ? undefined : () => showFullScreenImage({ pictures: [copy ?? location] })}
    >
      {copy && <LoadFileImage file={copy} label={t('nim')} />}
      {isAnimated ? (
        <AnimatedEmoji address={typeof lottieUrl === 'string' ? lottieUrl : ''} />
      ) : (
        !copyIn(message) && (
          <CustomCachedNetworkImage
            address={location}
            label={t(isEmoji ? 'emoji' : 'nim')}
            placeholder={!copy && <IonSpinner name="lines" />}
            errorWidget={!copy && <NotAvailable />}
          />
        )
      )}
      {message.isForward && (
        <span className={styles.forwarded}>
          <ForwardedLabel />
        </span>
      )}
    </BubbleFrame>
  )
}

function AnimatedEmoji({ address }: { address: string }) {
  const [state, setState] = useState<'loading' | 'playing' | 'failed'>('loading')
  if (state === 'failed') return <NotAvailable />
  return (
    <>
      {state === 'loading' && <IonSpinner name="lines" />}
      <LottieView
        address={address}
        onLoad={() => setState('playing')}
        onError={() => setState('failed')}
      />
    </>
  )
}

const NotAvailable = () => <Picture name="assets/images/img_not_available.jpeg" />
