import { t } from '../texts/translations'

const NAMES = ['sun', 'mon', 'tue', 'wed', 'thur', 'fri', 'sat'] as const

/** The days of a week; 0 is Sunday. */
export const EVERY_DAY = [0, 1, 2, 3, 4, 5, 6] as const
/** The order in which days are chosen. */
export const FROM_MONDAY = [1, 2, 3, 4, 5, 6, 0] as const

export const WeekDaysIndex = {
  /** The short name of a day, or nothing for a number that stands for none. */
  shortForm(day: number): string {
    const name = NAMES[day]
    return name ? t(name) : ''
  },
}
