import type { TextKey } from '@/core/texts/TextKey'
import { MessageType } from '@/platform/messages/ChatMessage'

const { image, video, doc, location, contact, audio, sos, ...others } = MessageType

/** Names for messages that have no text of their own, such as "Photo" or "Missed call". */
export const messageNames: { readonly [T in MessageType]?: TextKey } = {
  [image]: 'nim',
  [video]: 'nvm',
  [doc]: 'ndm',
  [location]: 'nlm',
  [contact]: 'ncm',
  [audio]: 'nam',
  [sos]: 'sos',
  [others.knock_request]: 'knock_knock',
  [others.knock_image]: 'nim',
  [others.knock_video]: 'nvm',
  [others.call]: 'mc',
  [others.contact_card]: 'Contact',
}
