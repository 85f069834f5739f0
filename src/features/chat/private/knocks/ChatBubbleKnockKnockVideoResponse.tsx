import { t } from '@/core/texts/translations'
import type { KKChatMessage } from '../../messages/KKChatMessage'
import { mediaOf } from '../../messages/mediaOf'
import type { BubbleProps } from '../../open/bubbles/ChatBubble'
import { KnockAnswer } from './KnockAnswer'

/** A film that answers a knock; the bubble shows its first picture. */
export function ChatBubbleKnockKnockVideoResponse(props: BubbleProps & { answer: KKChatMessage }) {
  const { location } = mediaOf(props.message)
  return (
    <KnockAnswer {...props}>
      <video src={location} preload="metadata" muted playsInline aria-label={t('nvm')} />
    </KnockAnswer>
  )
}
