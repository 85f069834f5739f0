import { t } from '@/core/texts/translations'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import type { KKChatMessage } from '../../messages/KKChatMessage'

const { knock_request, knock_image, knock_video } = MessageType
const MINUTE = 60_000
const HOUR = 60 * MINUTE

export function isKnock({ type }: ChatMessage): boolean {
  return type === knock_request || type === knock_image || type === knock_video
}

/**
 * The time until which a knock can be answered or an answer seen. Pinned answers and unsent ones don't
 * expire.
 */
export function endOfKnock(
  { timestamp, isDelivered }: ChatMessage,
  answer?: KKChatMessage,
): number {
  if (answer?.isPinned || !isDelivered) return Infinity
  return timestamp + (answer?.isRead ? 24 : 2) * HOUR
}

/** "1 h 05 min left" */
export function remainingTime(left: number): string {
  const hours = Math.floor(left / HOUR)
  const minutes = String(Math.floor((left % HOUR) / MINUTE)).padStart(2, '0')
  return `${hours}${t('hour_and')}${minutes}${t('min_left')}`
}
