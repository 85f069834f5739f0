/** Characters that fit into a URL's query without any server or proxy refusing it. */
const LONGEST = 1800

/** Joins texts with ",", into as few strings as fit into the query of a URL. */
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
