import { find } from '@/core/registry'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import type { OpenChat } from '../open/OpenChat'

/** Shows a picture or film large, with the others of its chat beside it. */
export async function openGallery(chat: OpenChat, message: ChatMessage): Promise<void> {
  await find('Navigator').open('/ChatGalleryViewer', { chat, message })
}
