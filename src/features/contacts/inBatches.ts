/** What an address carries safely, whichever servers lie on its way. */
const LONGEST = 1800

/** Joins texts with "," so that no result is too long for the query of an address. */
export function inBatches(texts: string[]): string[] {
  const batches: string[] = []
  let length = Infinity
  for (const text of texts) {
    const added = encodeURIComponent(`,${text}`).length
    length += added
    if (length > LONGEST) {
      batches.push(text)
      length = added
    } else batches.push(`${batches.pop()},${text}`)
  }
  return batches
}
