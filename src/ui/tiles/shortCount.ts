/** Limits a badge to two digits. */
export function shortCount(count: number): string {
  return count > 99 ? '99+' : String(count)
}
