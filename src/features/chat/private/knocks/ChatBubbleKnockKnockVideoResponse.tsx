import { t } from '@/core/texts/translations'
import { FirstFrame } from '@/features/media/players/FirstFrame'
import type { KKChatMessage } from '../../messages/KKChatMessage'
import { mediaOf } from '../../messages/mediaOf'
import type { BubbleProps } from '../../open/bubbles/ChatBubble'
import { useMedia } from '../../open/bubbles/useMedia'
import { KnockAnswer } from './KnockAnswer'

/** A video that answers a knock, shown by its first frame. */
export function ChatBubbleKnockKnockVideoResponse(props: BubbleProps & { answer: KKChatMessage }) {
  const { message } = props
  const { location } = mediaOf(message)
  const { source } = useMedia(message)
  return (
    <KnockAnswer {...props}>
      <FirstFrame name={location} source={source} />
      <span className="only-heard">{t('nvm')}</span>
    </KnockAnswer>
  )
}
