/** A number in a small mark; nobody reads more than two digits. */
export function shortCount(count: number): string {
  return count > 99 ? '99+' : String(count)
}
