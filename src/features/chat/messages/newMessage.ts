import type { ChatUserModel } from '@/features/groups/ChatUserModel'
import { messageOfMap, type ChatMessage, type MessageType } from '@/platform/messages/ChatMessage'
import { encodeContent } from './messageContent'
import { nextMessageTime } from './messageTime'

interface Draft {
  type: MessageType
  /** What is said or shown, not yet encoded. */
  text?: string
  from: Pick<ChatUserModel, 'phone' | 'nickname'>
  /** The receiver's user number. */
  to: string
  replyTo?: ChatMessage
  metadata?: ChatMessage['metadata']
}

/** A message of a private chat, written now. */
export function personalMessage({
  type,
  text = '',
  from,
  to,
  replyTo,
  metadata,
}: Draft): ChatMessage {
  const timestamp = nextMessageTime()
  return {
    ...messageOfMap({ type, timestamp, to, from: from.phone, sname: from.nickname }),
    docId: String(timestamp),
    content: encodeContent(text),
    isReply: replyTo !== undefined,
    replyToMsgDoc: replyTo && asQuote(replyTo),
    imagePost: undefined,
    postID: undefined,
    metadata,
  }
}

/** A quoted message never carries a quote of its own. */
function asQuote(message: ChatMessage): ChatMessage {
  return { ...message, replyToMsgDoc: undefined, reactionEmoji: undefined, metadata: undefined }
}

export function isLottieMessage({ metadata }: ChatMessage): boolean {
  return metadata?.emojiType === 'lottie'
}
