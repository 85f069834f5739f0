import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { customMessage } from './customMessage'
import { decodeContent } from './messageContent'
import { placeInWords, sosPlace } from './sosPlace'

/** The text of a message, even if it is inside a record. */
export function wordsOf({ type, content }: Pick<ChatMessage, 'type' | 'content'>): string {
  if (type === MessageType.sos) return placeInWords(sosPlace(content))
  if (type === MessageType.custom) return customMessage(content)
  return decodeContent(content)
}
