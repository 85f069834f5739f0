import { ChatMessageType, type ChatMessage } from '@/platform/messages/ChatMessage'

/** The position of a bubble among consecutive messages of the same person. */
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

/** A group's announcements have no sender. */
function speakerOf(message: ChatMessage | undefined): string | undefined {
  return message?.chatMessageType === ChatMessageType.groupAction ? undefined : message?.from
}

/** Whether the message is the first one of its day, which gets the date above it. */
export function beginsDay({ timestamp }: ChatMessage, older: ChatMessage): boolean {
  return startOfDay(timestamp) > startOfDay(older.timestamp)
}

/** Quicker than `date-fns`, as each visible row asks for it while the list scrolls. */
const startOfDay = (timestamp: number) => new Date(timestamp).setHours(0, 0, 0, 0)
