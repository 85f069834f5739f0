/** The first pages as the server has them now, and below them what was on screen before. */
export function joinPages(shown: readonly number[], pages: readonly number[]): readonly number[] {
  const fresh = new Set(pages)
  // Without a post in common there may be others between the two.
  if (!shown.some((id) => fresh.has(id))) return [...fresh]
  const oldest = Math.min(...fresh)
  return [...fresh, ...shown.filter((id) => id < oldest)]
}

/**
 * What the server doesn't show the user any more. Ids grow with time, so that this is whatever is newer
 * than the last fresh post and not among them; without any fresh post, it is all.
 */
export function goneFrom(shown: readonly number[], pages: readonly number[]): readonly number[] {
  const fresh = new Set(pages)
  const oldest = pages.length > 0 ? Math.min(...fresh) : 0
  return shown.filter((id) => id > oldest && !fresh.has(id))
}
