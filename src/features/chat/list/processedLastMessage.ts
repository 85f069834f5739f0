import { t } from '@/core/texts/translations'
import { MessageType } from '@/platform/messages/ChatMessage'
import type { ChatroomContent } from './ChatroomContent'
import { decodeContent } from '../messages/messageContent'
import { messageNames } from '../messages/messageNames'

const { text, emoji, sos, custom, knock_request } = MessageType

/** What a row of the list of chats says about its last message. */
export function processedLastMessage(content: ChatroomContent, userNo: string): string {
  const { message, messageType, sd, rd, from } = content
  if (from === userNo ? sd : rd) return t('msgdeleted')
  switch (messageType) {
    case text:
      return message
    case emoji:
      return t('New emote')
    case sos:
      return 'SOS!'
    case knock_request:
      return t('Knock knock')
    case custom:
      return customMessage(decodeContent(message))
    default:
      return t(messageNames[messageType] ?? 'nscm')
  }
}

function customMessage(content: string): string {
  try {
    const data: unknown = JSON.parse(content)
    if (typeof data !== 'object' || data === null || Array.isArray(data)) return content.trim()
    const { message = null } = data as { message?: unknown }
    if (message === null) return t('New message!')
    return typeof message === 'string' ? message : content.trim()
  } catch {
    return content.trim()
  }
}
