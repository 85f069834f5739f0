import { clockTime } from '@/core/dates/clockTime'
import { formatPattern } from '@/core/dates/datePattern'
import { inOwnOrder } from '@/core/texts/inOwnOrder'

/** A time of day such as "07:05". Such texts sort in the order of the times. */
export type TimeOfDay = string

/** Missing parts count as 0. */
export function timeOfDay(hour = 0, minute = 0): TimeOfDay {
  return `${String(hour).padStart(2, '0')}:${String(minute).padStart(2, '0')}`
}

export const timeNow = (): TimeOfDay => formatPattern(new Date(), 'HH:mm', 'en')

export function partsOf(time: TimeOfDay): { hour: number; minute: number } {
  const [hour = 0, minute = 0] = time.split(':').map(Number)
  return { hour, minute }
}

/**
 * Formats the time with 24 or 12 hours, as the user prefers. The date has no clock change. The text is
 * isolated, or "AM" would move to another time between Hebrew words.
 */
export function displayTime(time: TimeOfDay): string {
  const { hour, minute } = partsOf(time)
  return inOwnOrder(clockTime(new Date(2022, 0, 1, hour, minute)))
}

interface Slot {
  fromhour?: number
  fromminute?: number
  tohour?: number
  tominute?: number
}

/** The start and end of a time slot, such as "22:00 - 06:00". */
export function displaySlot({ fromhour, fromminute, tohour, tominute }: Slot): string {
  const ends = [timeOfDay(fromhour, fromminute), timeOfDay(tohour, tominute)]
  return ends.map(displayTime).join(' - ')
}
