import type { ChatMessage } from '@/platform/messages/ChatMessage'

/** Deleted by the one who looks, or for everyone. */
export function isHidden({ sd, rd, isDeleted }: ChatMessage, isMine: boolean): boolean {
  return isDeleted || (isMine ? sd : rd)
}
