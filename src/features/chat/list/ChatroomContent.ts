import type { Data } from '@/platform/documents/documentTypes'
import {
  ChatMessageType,
  messageOfDocument,
  MessageType,
  type ChatMessage,
} from '@/platform/messages/ChatMessage'
import { decodeContent } from '../messages/messageContent'

/** What the list of chats shows of a message. */
export interface ChatroomContent {
  /** The text, not encoded. */
  message: string
  timestamp: number
  messageType: MessageType
  /** Hidden for the receiver, and for the sender; a deleted group message is hidden for all. */
  rd: boolean
  sd: boolean
  from: string
  /** The whole message of a group's announcement, whose wording depends on the reader. */
  notice?: ChatMessage
}

/** Used for a room without messages. */
export const noContent: ChatroomContent = {
  message: '',
  timestamp: 0,
  messageType: MessageType.text,
  rd: false,
  sd: false,
  from: '',
}

export function chatroomContentOf(docId: string, document: Data): ChatroomContent {
  const message = messageOfDocument(docId, document)
  const { content, timestamp, type, rd, sd, isDeleted, from, chatMessageType } = message
  const isNotice = chatMessageType === ChatMessageType.groupAction && !isDeleted
  return {
    message: decodeContent(content),
    timestamp,
    messageType: type,
    rd: rd || isDeleted,
    sd: sd || isDeleted,
    from,
    ...(isNotice && { notice: message }),
  }
}
