import { t } from '@/core/texts/translations'
import { wordsOf } from '../../messages/wordsOf'
import { TextWithMentions } from '../../mentions/TextWithMentions'
import { isHidden } from '../isHidden'
import { useChat } from '../useChat'
import { BubbleFrame, ForwardedLabel } from './BubbleFrame'
import type { BubbleProps } from './ChatBubble'
import styles from './ChatBubbleText.module.css'
import { ChatReplyBubble } from './ChatReplyBubble'

/** A text message. Deleted messages of all kinds are shown here, too, without their content. */
export function ChatBubbleText(props: BubbleProps) {
  const { isForward, isReply, replyToMsgDoc, reactionEmoji, ...message } = props.message
  const isMine = useChat().isMine(message)
  const isDeleted = isHidden(props.message, isMine)
  const hasReactions = (reactionEmoji?.reactions.length ?? 0) > 0
  return (
    <BubbleFrame {...props}>
      {isReply && replyToMsgDoc && <ChatReplyBubble quoted={replyToMsgDoc} />}
      <div className={`${styles.text} ${hasReactions ? styles.withReactions : ''}`}>
        {isForward && <ForwardedLabel />}
        {isDeleted ? (
          <i>{t('msgdeleted')}</i>
        ) : (
          <span className={styles.words} dir="auto">
            {/* An SOS has no words if the watch doesn't know where it is. */}
            <TextWithMentions text={wordsOf(props.message) || t('sos')} isMine={isMine} />
          </span>
        )}
      </div>
    </BubbleFrame>
  )
}
