/** Nobody reads more than two digits, and rooms count no further than a hundred. */
export function shortCount(count: number): string {
  return count > 99 ? '99+' : String(count)
}
