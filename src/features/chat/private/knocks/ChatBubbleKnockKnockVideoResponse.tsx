import { t } from '@/core/texts/translations'
import { FirstFrame } from '@/features/media/players/FirstFrame'
import type { KKChatMessage } from '../../messages/KKChatMessage'
import { copyIn } from '../../messages/mediaCopies'
import { mediaOf } from '../../messages/mediaOf'
import type { BubbleProps } from '../../open/bubbles/ChatBubble'
import { useMediaCopy } from '../../open/bubbles/useMediaCopy'
import { KnockAnswer } from './KnockAnswer'

/** A film that answers a knock; the bubble shows how it begins. */
export function ChatBubbleKnockKnockVideoResponse(props: BubbleProps & { answer: KKChatMessage }) {
  const { message } = props
  const { location } = mediaOf(message)
  const copy = useMediaCopy(message)
  return (
    <KnockAnswer {...props}>
      <FirstFrame name={location} source={copyIn(message) ? copy : location} />
      <span className="only-heard">{t('nvm')}</span>
    </KnockAnswer>
  )
}
