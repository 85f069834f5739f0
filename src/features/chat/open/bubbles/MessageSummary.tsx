import { t } from '@/core/texts/translations'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { LoadImage } from '@/ui/pictures/LoadImage'
import { decodeContent } from '../../messages/messageContent'
import { messageNames } from '../../messages/messageNames'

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
  if (type === MessageType.sos) return memberOf(text, 'address')
  if (type === MessageType.custom) return memberOf(text, 'message')
  const name = messageNames[type]
  return name ? t(name) : <bdi>{text}</bdi>
}

/** A text in the content's JSON; where there is none, the content stands for itself. */
function memberOf(content: string, name: string): string {
  try {
    const member: unknown = (JSON.parse(content) as Record<string, unknown> | null)?.[name]
    return typeof member === 'string' ? member : content
  } catch {
    return content
  }
}
