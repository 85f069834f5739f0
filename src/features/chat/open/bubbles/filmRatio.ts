/**
 * The width of a video divided by its height, from the sender's information. Undefined if that is
 * missing or implausible.
 */
export function filmRatio(information = ''): number | undefined {
  try {
    const { width, height } = JSON.parse(information) as Record<string, unknown>
    const ratio = Number(width) / Number(height)
    return ratio > 0.2 && ratio < 5 ? ratio : undefined
  } catch {
    return undefined
  }
}
