/** The first pages from the server, followed by the older posts that were shown before. */
export function joinPages(shown: readonly number[], pages: readonly number[]): readonly number[] {
  const fresh = new Set(pages)
  // Without a post in common, there may be a gap between the two.
  if (!shown.some((id) => fresh.has(id))) return [...fresh]
  const oldest = Math.min(...fresh)
  return [...fresh, ...shown.filter((id) => id < oldest)]
}

/**
 * The shown posts that the server has left out. Ids grow with time, so these are all that are newer than
 * the oldest post of `pages` and not among them.
 */
export function goneFrom(shown: readonly number[], pages: readonly number[]): readonly number[] {
  const fresh = new Set(pages)
  const oldest = pages.length > 0 ? Math.min(...fresh) : 0
  return shown.filter((id) => id > oldest && !fresh.has(id))
}
