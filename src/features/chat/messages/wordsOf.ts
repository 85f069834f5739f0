import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { customMessage } from './customMessage'
import { decodeContent } from './messageContent'
import { placeInWords, sosPlace } from './sosPlace'

/** What a message says, also where its words come in a record. */
export function wordsOf({ type, content }: Pick<ChatMessage, 'type' | 'content'>): string {
  if (type === MessageType.sos) return placeInWords(sosPlace(content))
  if (type === MessageType.custom) return customMessage(content)
  return decodeContent(content)
}
