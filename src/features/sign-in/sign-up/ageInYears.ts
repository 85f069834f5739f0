const DAY = 86_400_000

/**
 * The age in whole years of 365 days. `birthdate` is written like "2008-03-09"; today is the date on
 * the phone.
 */
export function ageInYears(birthdate: string, now = new Date()): number {
  // Both days are in UTC, so that daylight saving time doesn't matter.
  const today = Date.UTC(now.getFullYear(), now.getMonth(), now.getDate())
  return Math.floor((today - Date.parse(birthdate)) / DAY / 365)
}
