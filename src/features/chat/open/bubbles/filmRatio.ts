/** How many times as wide as high a film is, if its sender tells it and it can be. */
export function filmRatio(information = ''): number | undefined {
  try {
    const { width, height } = JSON.parse(information) as Record<string, unknown>
    const ratio = Number(width) / Number(height)
    return ratio > 0.2 && ratio < 5 ? ratio : undefined
  } catch {
    return undefined
  }
}
