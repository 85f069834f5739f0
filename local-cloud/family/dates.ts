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

/** The day of today in another month, at midnight in universal time; negative months have passed. */
export const monthsFrom = (months: number) => {
  const day = new Date()
  day.setUTCHours(0, 0, 0, 0)
  day.setUTCMonth(day.getUTCMonth() + months)
  return day
}
