/**
 * The first pages as the server has them now, and below them what was on screen before. Ids grow with
 * time, so that what is newer than the last fresh post and not among them is gone.
 */
export function joinPages(shown: readonly number[], pages: readonly number[]): readonly number[] {
  const fresh = new Set(pages)
  // Without a post in common there may be others between the two.
  if (!shown.some((id) => fresh.has(id))) return [...fresh]
  const oldest = Math.min(...fresh)
  return [...fresh, ...shown.filter((id) => id < oldest)]
}
