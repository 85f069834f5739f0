import { memo } from 'react'
import { ChatMessageType, MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { PrivateBubble } from '../../private/PrivateBubble'
import { isHidden } from '../isHidden'
import type { BlurbMessageType } from '../messageRuns'
import { useChat } from '../useChat'
import { ChatBubbleAudio } from './ChatBubbleAudio'
import { ChatBubbleMedia } from './ChatBubbleMedia'
import { ChatBubbleText } from './ChatBubbleText'
import { ChatBubbleVideo } from './ChatBubbleVideo'
import { ChatDateReceipt } from './ChatDateReceipt'
import { GroupNotice } from './GroupNotice'

export interface BubbleProps {
  message: ChatMessage
  blurb: BlurbMessageType
  /** No message follows this one. */
  isNewest: boolean
}

const { image, emoji, audio, video, call } = MessageType

/** A message, below the date if it is the first one of a day. */
export const ChatBubble = memo(function ChatBubble(props: BubbleProps & { isFirstOfDay: boolean }) {
  const { isFirstOfDay, ...bubble } = props
  return (
    <>
      {isFirstOfDay && <ChatDateReceipt timestamp={bubble.message.timestamp} />}
      <BubbleOfItsKind {...bubble} />
    </>
  )
})

function BubbleOfItsKind(props: BubbleProps) {
  const { message } = props
  const { type } = message
  const chat = useChat()
  if (message.chatMessageType === ChatMessageType.groupAction) return <GroupNotice {...props} />
  if (isHidden(message, chat.isMine(message)) && type !== call) return <ChatBubbleText {...props} />
  if (message.imagePost && !chat.isGroup) return <PrivateBubble {...props} />
  if (type === image || type === emoji) return <ChatBubbleMedia {...props} />
  if (type === audio) return <ChatBubbleAudio {...props} />
  // Other apps may send the message before its video is uploaded.
  if (type === video) return message.content ? <ChatBubbleVideo {...props} /> : null
  return chat.isGroup ? <ChatBubbleText {...props} /> : <PrivateBubble {...props} />
}
