import type { ChatMessage } from '@/platform/messages/ChatMessage'

/** Whether the message was deleted for everyone or by the signed-in user. */
export function isHidden({ sd, rd, isDeleted }: ChatMessage, isMine: boolean): boolean {
  return isDeleted || (isMine ? sd : rd)
}
