import { IonIcon } from '@ionic/react'
import {
  alertCircleOutline,
  callOutline,
  chatbubbleEllipsesOutline,
  handRightOutline,
  imageOutline,
  personCircleOutline,
  videocamOutline,
} from 'ionicons/icons'
import { t } from '@/core/texts/translations'
import { MessageType } from '@/platform/messages/ChatMessage'
import { messageNames } from '../../messages/messageNames'
import { BubbleFrame, ForwardedLabel } from './BubbleFrame'
import type { BubbleProps } from './ChatBubble'
import styles from './ChatBubbleOther.module.css'

const { video, sos, knock_request, knock_image, knock_video, call, contact_card } = MessageType

const icons: { [T in MessageType]?: string } = {
  [video]: videocamOutline,
  [sos]: alertCircleOutline,
  [knock_request]: handRightOutline,
  [knock_image]: imageOutline,
  [knock_video]: videocamOutline,
  [call]: callOutline,
  [contact_card]: personCircleOutline,
}

/** Says at least what came, where a message has no look of its own. */
export function ChatBubbleOther(props: BubbleProps) {
  const { type, isForward } = props.message
  return (
    <BubbleFrame {...props}>
      <div className={styles.content}>
        {isForward && <ForwardedLabel />}
        <span className={styles.kind}>
          <IonIcon icon={icons[type] ?? chatbubbleEllipsesOutline} aria-hidden="true" />
          {t(messageNames[type] ?? 'nscm')}
        </span>
      </div>
    </BubbleFrame>
  )
}
