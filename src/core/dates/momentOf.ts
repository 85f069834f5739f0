/** Reads a moment from outside; undefined when it is invalid. */
export function momentOf(value: number | string): Date | undefined {
  const moment = new Date(value)
  return Number.isNaN(moment.getTime()) ? undefined : moment
}
