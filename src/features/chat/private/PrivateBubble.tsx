import { MessageType } from '@/platform/messages/ChatMessage'
import { KKChatMessage } from '../messages/KKChatMessage'
import { KKReqChatMessage } from '../messages/KKReqChatMessage'
import { readRecord } from '../messages/recordContent'
import type { BubbleProps } from '../open/bubbles/ChatBubble'
import { ChatBubbleText } from '../open/bubbles/ChatBubbleText'
import { useChat } from '../open/useChat'
import { ChatBubbleContactCard } from './bubbles/ChatBubbleContactCard'
import { ChatBubbleCustom } from './bubbles/ChatBubbleCustom'
import { ChatBubbleSOS } from './bubbles/ChatBubbleSOS'
import { ChatBubbleTextLongShoutout } from './bubbles/ChatBubbleTextLongShoutout'
import { ChatMissedCall } from './bubbles/ChatMissedCall'
import { ContactCard } from './bubbles/ContactCard'
import { ChatBubbleKnockKnockImageResponse } from './knocks/ChatBubbleKnockKnockImageResponse'
import { ChatBubbleKnockKnockRequest } from './knocks/ChatBubbleKnockKnockRequest'
import { ChatBubbleKnockKnockVideoResponse } from './knocks/ChatBubbleKnockKnockVideoResponse'

const { sos, custom, knock_request, knock_image, knock_video, call, contact_card } = MessageType

/** Messages that only private chats have. Unreadable ones are shown as text. */
export function PrivateBubble(props: BubbleProps) {
  const { type, content, imagePost } = props.message
  const isMine = useChat().isMine(props.message)
  if (imagePost) return <ChatBubbleTextLongShoutout {...props} />
  if (type === sos) return <ChatBubbleSOS {...props} />
  if (type === custom) return isMine ? null : <ChatBubbleCustom {...props} />
  if (type === call) return <ChatMissedCall {...props} />
  if (type === contact_card) {
    const card = readRecord(ContactCard, content)
    if (card?.name || card?.username) return <ChatBubbleContactCard {...props} card={card} />
  }
  if (type === knock_request && readRecord(KKReqChatMessage, content))
    return <ChatBubbleKnockKnockRequest {...props} />
  if (type === knock_image || type === knock_video) {
    const answer = readRecord(KKChatMessage, content)
    if (answer && type === knock_image)
      return <ChatBubbleKnockKnockImageResponse {...props} answer={answer} />
    if (answer) return <ChatBubbleKnockKnockVideoResponse {...props} answer={answer} />
  }
  return <ChatBubbleText {...props} />
}
