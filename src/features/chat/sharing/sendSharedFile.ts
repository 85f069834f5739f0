import { openFilm, picturesOf } from '@/features/media/film/openFilm'
import { withoutPlace } from '@/features/media/film/withoutPlace'
import { ImageUtils } from '@/platform/device/ImageUtils'
import { MessageType } from '@/platform/messages/ChatMessage'
import { ChatMessageRepository } from '../messages/ChatMessageRepository'
import { newMessage } from '../messages/newMessage'
import { networkOf } from '../networkOf'
import { ownMember } from '../people/ownMember'

/** Sends a picture or video into a private chat. Rejects when the file can't be read. */
export async function sendSharedFile(file: File, chatId: string, to: string): Promise<void> {
  const user = ownMember()
  const chat = new ChatMessageRepository(chatId, user.phone, 0, networkOf(chatId, user.phone, to))
  const isFilm = file.type.startsWith('video/')
  if (isFilm) await picturesOf(openFilm(file))
  const media = isFilm ? await withoutPlace(file) : await ImageUtils.compressImage(file)
  const type = isFilm ? MessageType.video : MessageType.image
  const message = { ...newMessage({ type }, user, chat.nextMessageTime()), to }
  await chat.sendChatMessageWithMedia(message, media)
}
