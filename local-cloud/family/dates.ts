/** "yyyy-MM-dd" in local time, which is the Swedish format. */
export const dayOf = (time: Date) => time.toLocaleDateString('sv')

/** "yyyy-MM-ddTHH:mm:ss" in local time. */
export const momentOf = (time: Date) => time.toLocaleString('sv').replace(' ', 'T')

export const daysAgo = (days: number) => {
  const day = new Date()
  // Noon exists on every day, even when clocks change at night.
  day.setHours(12, 0, 0, 0)
  day.setDate(day.getDate() - days)
  return day
}

/**
 * Midnight UTC of the same day in another month, or of its last day if it is shorter. Negative numbers
 * lead to the past.
 */
export const monthsFrom = (months: number) => {
  const day = new Date()
  day.setUTCHours(0, 0, 0, 0)
  const date = day.getUTCDate()
  day.setUTCMonth(day.getUTCMonth() + months)
  if (day.getUTCDate() < date) day.setUTCDate(0)
  return day
}
