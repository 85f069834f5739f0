import { WeekDaysIndex } from '@/core/dates/WeekDaysIndex'

/** Reads day numbers such as "0,3,5", where 0 is Sunday. Skips parts that aren't numbers. */
export function readDays(dayint = ''): number[] {
  return dayint
    .split(',')
    .filter((part) => /^\s*\d+\s*$/.test(part))
    .map(Number)
}

export const writeDays = (days: readonly number[]): string => inOrder(days).join(',')

export const namesOfDays = (days: readonly number[]): string =>
  inOrder(days)
    .map((day) => WeekDaysIndex.shortForm(day))
    .join(', ')

const inOrder = (days: readonly number[]) => days.toSorted((a, b) => a - b)
