import { clockTime } from '@/core/dates/clockTime'
import { formatPattern } from '@/core/dates/datePattern'
import { inOwnOrder } from '@/core/texts/inOwnOrder'

/** A time of day, written as "07:05": texts sort as the times do. */
export type TimeOfDay = string

/** What is absent counts as 0. */
export function timeOfDay(hour = 0, minute = 0): TimeOfDay {
  return `${String(hour).padStart(2, '0')}:${String(minute).padStart(2, '0')}`
}

export const timeNow = (): TimeOfDay => formatPattern(new Date(), 'HH:mm', 'en')

export function partsOf(time: TimeOfDay): { hour: number; minute: number } {
  const [hour = 0, minute = 0] = time.split(':').map(Number)
  return { hour, minute }
}

/**
 * In the user's 24 or 12 hours. On the day chosen here no clock is changed. Between Hebrew words, "AM"
 * would leave its own time for the next one.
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

/** From when to when something holds: "22:00 - 06:00". */
export function displaySlot({ fromhour, fromminute, tohour, tominute }: Slot): string {
  const ends = [timeOfDay(fromhour, fromminute), timeOfDay(tohour, tominute)]
  return ends.map(displayTime).join(' - ')
}
