import { find } from '@/core/registry'
import { MessageType } from '@/platform/messages/ChatMessage'
import type { SentMessage } from '../messages/ChatNetworkApi'
import { mediaPath } from '@/platform/documents/paths'

const { text, image, video, doc, location, contact, audio, emoji, sos, custom } = MessageType
const withoutFile: MessageType[] = [text, sos, custom, contact, location]
const withFile: MessageType[] = [image, emoji, doc, audio, video]

/** Removes the files of a message. False when some are left, or when its kind can't be deleted. */
export async function deleteMsgMedia(chatId: string, message: SentMessage): Promise<boolean> {
  if (withoutFile.includes(message.type)) return true
  if (!withFile.includes(message.type)) return false
  const name = `${message.from}-${message.timestamp}`
  const names = message.type === video ? [name, `${name}Thumbnail`] : [name]
  const results = await Promise.all(names.map((one) => deleteFile(chatId, one)))
  return results.every(Boolean)
}

/** A file that isn't there needs no deleting. */
function deleteFile(chatId: string, name: string): Promise<boolean> {
  return find('Documents')
    .deleteFile(mediaPath(chatId, name))
    .then(
      () => true,
      (error: unknown) => String(error).includes('object-not-found'),
    )
}
