import { formatPattern } from './datePattern'
import { localForm } from './localForm'

/** The phone's current offset from UTC in whole hours: "08:00", "-05:00". */
export function timezone(now = new Date()): string {
  const hours = Math.trunc(-now.getTimezoneOffset() / 60)
  return `${hours < 0 ? '-' : ''}${String(Math.abs(hours)).padStart(2, '0')}:00`
}

/** "2024-01-05", in any language. */
export function dateOnly(date: Date): string {
  return formatPattern(date, 'yyyy-MM-dd', 'en')
}

/** "Jan 2024". */
export function prettyMonthDay(date: Date): string {
  return localForm(date, { year: 'numeric', month: 'short' })
}
