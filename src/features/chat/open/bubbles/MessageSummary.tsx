import { t } from '@/core/texts/translations'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { LoadImage } from '@/ui/pictures/LoadImage'
import { messageNames } from '../../messages/messageNames'
import { wordsOf } from '../../messages/wordsOf'

/** A short form of a quoted message. */
export function MessageSummary({ message }: { message: ChatMessage }) {
  const { type } = message
  const words = wordsOf(message)
  if (type === MessageType.emoji)
    return (
      <LoadImage
        address={words}
        placeholder="assets/images/img_not_available.jpeg"
        width={40}
        height={40}
        fit="contain"
        label={t('emoji')}
      />
    )
  // An SOS shows its place, if there is one.
  const name = type === MessageType.sos && words ? undefined : messageNames[type]
  return name ? t(name) : <bdi>{words}</bdi>
}
