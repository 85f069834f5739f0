/**
 * The day with which a date begins, as it was written: "2000-02-03". Birthdays and school years are
 * days on a calendar, which no time zone moves.
 */
export function dayIn(date = ''): string {
  return /^\d{4}-\d\d-\d\d/.exec(date)?.[0] ?? ''
}
