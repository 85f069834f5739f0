import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'

/** A forwarded SOS would look like an alarm of the person who forwards it. */
export function mayForward({ type }: ChatMessage): boolean {
  return type !== MessageType.sos
}
