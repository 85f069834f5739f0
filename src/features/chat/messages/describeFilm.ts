import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { extensionOf } from './mediaCopies'

/** The information and name that a message carries about its video. */
export async function describeFilm(message: ChatMessage, film: File) {
  // Loaded only for sending a video.
  const { getMediaInfo } = await import('@/features/media/film/getMediaInfo')
  return { information: await getMediaInfo(film), name: filmName(message, film.name) }
}

/** The name contains the time at which the message is sent. */
export function filmName({ timestamp }: ChatMessage, file: string): string {
  return `Video-${timestamp}${extensionOf(file)}`
}
