import { t } from '@/core/texts/translations'

const NAMES = ['sun', 'mon', 'tue', 'wed', 'thur', 'fri', 'sat'] as const

/** The days of a week in the order in which they are shown; 0 is Sunday. */
export const FROM_MONDAY = [1, 2, 3, 4, 5, 6, 0] as const
export const EVERY_DAY = [0, 1, 2, 3, 4, 5, 6] as const

export const WeekDaysIndex = {
  /** The short name of a day, or nothing for a number that stands for none. */
  shortForm(day: number): string {
    const name = NAMES[day]
    return name ? t(name) : ''
  },
}

/** Days travel as their numbers, Sunday first: "0,3,5". What is no number is skipped. */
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
