import { addDays, startOfDay, startOfWeek } from 'date-fns'

export interface Week {
  start: Date
  end: Date
}

/** This week and those before it, newest first. Weeks begin on Sunday, as on the watch. */
export function recentWeeks(count: number, now = new Date()): Week[] {
  const thisWeek = startOfWeek(now, { weekStartsOn: 0 })
  return Array.from({ length: count }, (_, weeksAgo) => {
    const start = addDays(thisWeek, -7 * weeksAgo)
    return { start, end: addDays(start, 6) }
  })
}

/** Today and the days before it, newest first. */
export function recentDays(count: number, now = new Date()): Date[] {
  return Array.from({ length: count }, (_, daysAgo) => addDays(startOfDay(now), -daysAgo))
}
