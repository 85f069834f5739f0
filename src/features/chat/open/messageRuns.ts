import { differenceInCalendarDays } from 'date-fns'
import { ChatMessageType, type ChatMessage } from '@/platform/messages/ChatMessage'

/** Where a bubble stands among those that the same person wrote one after the other. */
export type BlurbMessageType = 'single' | 'first' | 'intermediate' | 'last'

export function blurbOf(
  { from }: ChatMessage,
  older: ChatMessage | undefined,
  newer: ChatMessage | undefined,
): BlurbMessageType {
  const goesOn = speakerOf(newer) === from
  if (speakerOf(older) === from) return goesOn ? 'intermediate' : 'last'
  return goesOn ? 'first' : 'single'
}

/** A group's own notices are nobody's words. */
function speakerOf(message: ChatMessage | undefined): string | undefined {
  return message?.chatMessageType === ChatMessageType.groupAction ? undefined : message?.from
}

/** The first message of a day tells which one it is. */
export function beginsDay({ timestamp }: ChatMessage, older: ChatMessage): boolean {
  return differenceInCalendarDays(timestamp, older.timestamp) >= 1
}
