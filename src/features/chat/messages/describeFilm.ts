import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { extensionOf } from './mediaCopies'

/** What a message says about its film beside the place where it lies. */
export async function describeFilm(message: ChatMessage, film: File) {
  // Only who sends a film needs what reads one.
  const { getMediaInfo } = await import('@/features/media/film/getMediaInfo')
  return { information: await getMediaInfo(film), name: filmName(message, film.name) }
}

/** Follows the time at which the message goes out. */
export function filmName({ timestamp }: ChatMessage, file: string): string {
  return `Video-${timestamp}${extensionOf(file)}`
}
