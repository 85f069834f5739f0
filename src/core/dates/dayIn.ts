/**
 * The day of an ISO date, as written: "2000-02-03". Birthdays and school years are calendar days, which
 * no time zone may shift.
 */
export function dayIn(date = ''): string {
  return /^\d{4}-\d\d-\d\d/.exec(date)?.[0] ?? ''
}
