/** "yyyy-MM-dd" in local time: Swedish dates look like that. */
export const dayOf = (time: Date) => time.toLocaleDateString('sv')

/** "yyyy-MM-ddTHH:mm:ss" in local time. */
export const momentOf = (time: Date) => time.toLocaleString('sv').replace(' ', 'T')

export const daysAgo = (days: number) => {
  const day = new Date()
  // Noon exists on every day, whatever the clocks do at night.
  day.setHours(12, 0, 0, 0)
  day.setDate(day.getDate() - days)
  return day
}
