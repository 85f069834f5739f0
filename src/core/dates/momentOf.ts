/** The moment that a number or text from outside stands for; nothing when it stands for none. */
export function momentOf(value: number | string): Date | undefined {
  const moment = new Date(value)
  return Number.isNaN(moment.getTime()) ? undefined : moment
}
