const DAY = 86_400_000

/** Whole years of 365 days since a day written as "2008-03-09", by the phone's own calendar. */
export function ageInYears(birthdate: string, now = new Date()): number {
  // Both days are taken as if in London, so that no summer time lies between them.
  const today = Date.UTC(now.getFullYear(), now.getMonth(), now.getDate())
  return Math.floor((today - Date.parse(birthdate)) / DAY / 365)
}
