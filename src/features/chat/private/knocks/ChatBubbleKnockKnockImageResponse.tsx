import { t } from '@/core/texts/translations'
import type { KKChatMessage } from '../../messages/KKChatMessage'
import type { BubbleProps } from '../../open/bubbles/ChatBubble'
import { KnockAnswer } from './KnockAnswer'
import { KnockPicture } from './KnockPicture'

/** A picture that answers a knock. */
export function ChatBubbleKnockKnockImageResponse(props: BubbleProps & { answer: KKChatMessage }) {
  return (
    <KnockAnswer {...props}>
      <KnockPicture message={props.message} label={t('nim')} />
    </KnockAnswer>
  )
}
