import type { ChatMessage } from '@/platform/messages/ChatMessage'

/** Deleted by the one who looks, or for everyone. */
export function isHidden({ sd, rd }: ChatMessage, isMine: boolean): boolean {
  return isMine ? sd : rd
}
