import { memo } from 'react'
import { ChatMessageType, MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { isHidden } from '../isHidden'
import type { BlurbMessageType } from '../messageRuns'
import { useChat } from '../useChat'
import { ChatBubbleAudio } from './ChatBubbleAudio'
import { ChatBubbleMedia } from './ChatBubbleMedia'
import { ChatBubbleOther } from './ChatBubbleOther'
import { ChatBubbleText } from './ChatBubbleText'
import { GroupNotice } from './GroupNotice'

export interface BubbleProps {
  message: ChatMessage
  blurb: BlurbMessageType
  isFirstOfDay: boolean
}

const { text, doc, location, contact, image, emoji, audio, call, custom } = MessageType
const asText: MessageType[] = [text, doc, location, contact]
const asPicture: MessageType[] = [image, emoji]

/** Draws a message in the way of its kind. */
export const ChatBubble = memo(function ChatBubble(props: BubbleProps) {
  const { message } = props
  const isMine = useChat().isMine(message)
  if (message.chatMessageType === ChatMessageType.groupAction) return <GroupNotice {...props} />
  if (isHidden(message, isMine) && message.type !== call) return <ChatBubbleText {...props} />
  if (message.type === custom && isMine) return null
  if (message.imagePost) return <ChatBubbleOther {...props} />
  if (asText.includes(message.type)) return <ChatBubbleText {...props} />
  if (asPicture.includes(message.type)) return <ChatBubbleMedia {...props} />
  if (message.type === audio) return <ChatBubbleAudio {...props} />
  return <ChatBubbleOther {...props} />
})
