import { t } from '@/core/texts/translations'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { LoadImage } from '@/ui/pictures/LoadImage'
import { customMessage } from '../../messages/customMessage'
import { decodeContent } from '../../messages/messageContent'
import { messageNames } from '../../messages/messageNames'
import { placeInWords, sosPlace } from '../../messages/sosPlace'

/** A quoted message in a line or two. */
export function MessageSummary({ message: { type, content } }: { message: ChatMessage }) {
  const text = decodeContent(content)
  if (type === MessageType.emoji)
    return (
      <LoadImage
        address={text}
        placeholder="assets/images/img_not_available.jpeg"
        width={40}
        height={40}
        fit="contain"
        label={t('emoji')}
      />
    )
  if (type === MessageType.sos) return <bdi>{placeInWords(sosPlace(content))}</bdi>
  if (type === MessageType.custom) return <bdi>{customMessage(content)}</bdi>
  const name = messageNames[type]
  return name ? t(name) : <bdi>{text}</bdi>
}
