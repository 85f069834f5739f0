let last = 0

/** The time of a new message, later than every one before it: ids and file names come from it. */
export function nextMessageTime(): number {
  last = Math.max(last + 1, Date.now())
  return last
}
