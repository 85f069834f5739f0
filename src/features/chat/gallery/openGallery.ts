import { find } from '@/core/registry'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import type { OpenChat } from '../open/OpenChat'

/** Opens a picture or video in the gallery of its chat. */
export async function openGallery(chat: OpenChat, message: ChatMessage): Promise<void> {
  await find('Navigator').open('/ChatGalleryViewer', { chat, message })
}
