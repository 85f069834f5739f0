import { t } from '../texts/translations'

const NAMES = ['sun', 'mon', 'tue', 'wed', 'thur', 'fri', 'sat'] as const

/** The days of a week; 0 is Sunday. */
export const EVERY_DAY = [0, 1, 2, 3, 4, 5, 6] as const
/** The order in which pages list the days. */
export const FROM_MONDAY = [1, 2, 3, 4, 5, 6, 0] as const

export const WeekDaysIndex = {
  /** The short name of a day; empty for an invalid number. */
  shortForm(day: number): string {
    const name = NAMES[day]
    return name ? t(name) : ''
  },
}
