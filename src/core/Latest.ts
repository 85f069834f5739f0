/**
 * Tells late answers from current ones: `const isLatest = latest.begin()` before a load, and after
 * it `if (!isLatest()) return`.
 */
export class Latest {
  private current = 0

  begin(): () => boolean {
    const mine = ++this.current
    return () => mine === this.current
  }

  /** Makes every load that is under way a late one. */
  cancel(): void {
    this.current++
  }
}
