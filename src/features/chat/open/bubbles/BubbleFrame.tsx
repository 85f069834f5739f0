import { alertCircle, arrowRedo, arrowUndo, timeOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useId, useRef, type KeyboardEvent, type ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { MessageType } from '@/platform/messages/ChatMessage'
import { isHidden } from '../isHidden'
import { useChat } from '../useChat'
import { Button } from '@/ui/form/Button'
import { Icon } from '@/ui/pictures/Icon'
import { useLongPress } from '@/ui/tiles/useLongPress'
import { AuthorName, AuthorPicture } from './Author'
import styles from './BubbleFrame.module.css'
import type { BubbleProps } from './ChatBubble'
import { showChatOfflineDialog } from './ChatOfflineDialog'
import { MessageTime } from './MessageTime'
import { ReactionPill } from './ReactionPill'
import { useSwipeToReply } from './useSwipeToReply'

interface Props extends BubbleProps {
  children: ReactNode
  /** Pictures are "bare", or "framed" below the sender's name in a group. */
  look?: 'filled' | 'bare' | 'framed'
  /** The message has no menu, and can't be replied to. */
  isPlain?: boolean
  /** On the left even if it is the user's own, like an SOS. */
  isAtStart?: boolean
  className?: string
  /** Replaces the usual effect of a tap, which shows the message's time. */
  onTap?: () => unknown
  /** Shows the time without a tap. */
  hasTime?: boolean
  /** Replaces the usual effect of a long press, which opens the menu. */
  onLongPress?: () => unknown
}

/** What all bubbles share: corners, time, reactions and gestures. */
export const BubbleFrame = observer(function BubbleFrame(props: Props) {
  const { message, blurb, look = 'filled', isPlain, isAtStart, className = '', children } = props
  const chat = useChat()
  const { messageController, menu, repository } = chat
  const bubble = useRef<HTMLDivElement>(null)
  const id = useId()
  const isMine = chat.isMine(message)
  const { isDelivered, reactionEmoji } = message
  const hasMenu = !isPlain && isDelivered && !isHidden(message, isMine)
  const swipe = useSwipeToReply(
    hasMenu && chat.mayWrite ? () => chat.keyboardController.onReplyMessage(message) : undefined,
  )

  const offerRetry = () =>
    showChatOfflineDialog({
      retry: () => repository.retrySendingChatMessage(message),
      delete: () => repository.deleteChatMessageForSender(message, isMine),
    })
  const tap = props.onTap ?? (() => messageController.toggleTime(message))
  const press = useLongPress(() => {
    if (hasMenu && props.onLongPress) void props.onLongPress()
    else if (hasMenu) menu.openReplyMenu({ message, isMine, element: bubble.current! })
    else if (!isDelivered) void offerRetry()
  })
  const pressKey = (event: KeyboardEvent) => {
    if (event.key === 'Enter' && event.target === event.currentTarget) void tap()
  }

  const isOnItsWay = !isDelivered && repository.isOnItsWay(message)
  const hasAuthor = chat.isGroup && !isMine
  const isFirst = hasAuthor && (blurb === 'single' || blurb === 'first')
  // Voice messages show no name.
  const author = isFirst && message.type !== MessageType.audio && <AuthorName message={message} />
  const isFramed = look === 'framed' && isFirst
  const back = (look === 'filled' && styles.filled) || (isFramed && styles.framed) || ''
  const side = isMine && !isAtStart ? styles.mine : styles.theirs
  const classes = [styles.message, side, styles[blurb]]
  return (
    <div className={classes.join(' ')} {...swipe.handlers}>
      {look === 'bare' && author && <div className={styles.above}>{author}</div>}
      <div className={`${styles.line} ${swipe.isSwiped ? styles.swiped : ''}`}>
        {hasAuthor && <AuthorPicture message={message} blurb={blurb} />}
        {isOnItsWay && (
          <Icon icon={timeOutline} className={styles.waiting} label={t('being_sent')} />
        )}
        {!isDelivered && !isOnItsWay && isMine && (
          <Button
            className={`icon-button ${styles.retry}`}
            aria-label={t('failed')}
            onClick={() => offerRetry()}
          >
            <Icon icon={alertCircle} />
          </Button>
        )}
        <span id={`${id}from`} hidden>
          {isMine ? t('you') : message.sname || chat.nameOf(message.from)}
        </span>
        <div
          ref={bubble}
          id={id}
          role="group"
          aria-labelledby={`${id}from ${id}`}
          tabIndex={0}
          className={`${styles.bubble} ${back} ${className}`}
          style={isDelivered ? undefined : { opacity: 0.5 }}
          onClick={() => void tap()}
          {...press}
          onKeyDown={pressKey}
        >
          {look !== 'bare' && author}
          {children}
          {!isPlain && reactionEmoji && reactionEmoji.reactions.length > 0 && (
            <ReactionPill reactions={reactionEmoji.reactions} message={message} />
          )}
        </div>
      </div>
      {swipe.isSwiped && <Icon icon={arrowUndo} className={styles.reply} />}
      {(props.hasTime || messageController.timeShown.has(message.timestamp)) && (
        <MessageTime message={message} />
      )}
    </div>
  )
})

export function ForwardedLabel() {
  return (
    <span className={styles.forwarded}>
      <Icon icon={arrowRedo} className="points-on" />
      {t('forwarded')}
    </span>
  )
}
