import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { MessageType } from '@/platform/messages/ChatMessage'
import { Button } from '@/ui/form/Button'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { NotAvailable } from '@/ui/pictures/NotAvailable'
import { decodeContent } from '../../messages/messageContent'
import { BubbleFrame } from '../../open/bubbles/BubbleFrame'
import type { BubbleProps } from '../../open/bubbles/ChatBubble'
import { QuotedWords } from '../../open/bubbles/QuotedWords'
import styles from './ChatBubbleTextLongShoutout.module.css'

/** A private reply to a post, below the post's picture. A tap on the picture opens the post. */
export function ChatBubbleTextLongShoutout(props: BubbleProps) {
  const { message } = props
  const { type, content, sname, imagePost = '', postID } = message
  const isText = type === MessageType.text
  return (
    <BubbleFrame {...props} className={styles.shoutout}>
      <Button
        className={styles.post}
        onClick={(event) => {
          event.stopPropagation()
          return find('Navigator').open('/quiroMomentsSinglePage', postID ?? '')
        }}
      >
        <QuotedWords
          message={message}
          author={sname}
          // The text itself is shown below. Other messages have only this summary.
          summary={isText ? t('nscm') : undefined}
        />
        <CustomCachedNetworkImage
          address={imagePost}
          width={58}
          height={58}
          placeholder={<IonSpinner name="lines" />}
          errorWidget={<NotAvailable />}
        />
      </Button>
      {isText && (
        <span className={styles.words} dir="auto">
          {decodeContent(content)}
        </span>
      )}
    </BubbleFrame>
  )
}
