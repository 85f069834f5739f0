import {
  ChatMessageType,
  MessageType,
  messageOfMap,
  type ChatMessage,
} from '@/platform/messages/ChatMessage'
import type { GroupModel } from '../group/GroupModel'
import type { ChatUserModel } from '../people/ChatUserModel'
import { encodeContent } from './messageContent'

/** A message before it gets its time and receiver. */
export interface Draft {
  type: MessageType
  /** The text or an address, not encoded yet. */
  text?: string
  replyTo?: ChatMessage
  metadata?: ChatMessage['metadata']
}

/** A message with this time. The caller adds the receiver. */
export function newMessage(
  { type, text = '', replyTo, metadata }: Draft,
  { phone, nickname }: Pick<ChatUserModel, 'phone' | 'nickname'>,
  timestamp: number,
): ChatMessage {
  const isPicked = !text && (type === MessageType.image || type === MessageType.video)
  // Other apps send both fields empty with pictures and videos, and leave them out otherwise.
  const noPost = isPicked ? '' : undefined
  return {
    ...messageOfMap({ type, timestamp, from: phone, sname: nickname }),
    docId: String(timestamp),
    content: encodeContent(text),
    isReply: replyTo !== undefined,
    replyToMsgDoc: replyTo && asQuote(replyTo),
    imagePost: noPost,
    postID: noPost,
    metadata,
  }
}

/** Addresses a message to a group. */
export function inGroup(
  message: ChatMessage,
  { name = '', iDfltrd = '' }: Pick<GroupModel, 'name' | 'iDfltrd'>,
): ChatMessage {
  return {
    ...message,
    docId: `${message.timestamp}--${message.from}`,
    name,
    // Other apps expect the name here, too.
    id: name,
    iDfltrd,
    chatMessageType: ChatMessageType.group,
  }
}

/** A quoted message never carries a quote of its own. */
function asQuote(message: ChatMessage): ChatMessage {
  return { ...message, replyToMsgDoc: undefined, reactionEmoji: undefined, metadata: undefined }
}

export function isLottieMessage({ metadata }: ChatMessage): boolean {
  return metadata?.emojiType === 'lottie'
}
