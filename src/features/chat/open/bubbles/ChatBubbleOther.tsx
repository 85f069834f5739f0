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
import type { TextKey } from '@/core/texts/TextKey'
import { t } from '@/core/texts/translations'
import { MessageType } from '@/platform/messages/ChatMessage'
import { BubbleFrame, ForwardedLabel } from './BubbleFrame'
import type { BubbleProps } from './ChatBubble'
import styles from './ChatBubbleOther.module.css'

const { video, sos, knock_request, knock_image, knock_video, call, contact_card } = MessageType

const kinds: { [T in MessageType]?: [icon: string, name: TextKey] } = {
  [video]: [videocamOutline, 'nvm'],
  [sos]: [alertCircleOutline, 'sos'],
  [knock_request]: [handRightOutline, 'knock_knock'],
  [knock_image]: [imageOutline, 'nim'],
  [knock_video]: [videocamOutline, 'nvm'],
  [call]: [callOutline, 'mc'],
  [contact_card]: [personCircleOutline, 'Contact'],
}

/** Says at least what came, where a message has no look of its own. */
export function ChatBubbleOther(props: BubbleProps) {
  const { type, isForward } = props.message
  const [icon, name] = kinds[type] ?? [chatbubbleEllipsesOutline, 'nscm']
  return (
    <BubbleFrame {...props}>
      <div className={styles.content}>
        {isForward && <ForwardedLabel />}
        <span className={styles.kind}>
          <IonIcon icon={icon} aria-hidden="true" />
          {t(name)}
        </span>
      </div>
    </BubbleFrame>
  )
}
