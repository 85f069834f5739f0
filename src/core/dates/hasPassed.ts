/**
 * Whether so many milliseconds have passed since a time of the phone's clock, which also runs while
 * the phone sleeps. A clock that was put back says nothing, so then they have.
 */
export function hasPassed(span: number, since: number): boolean {
  const passed = Date.now() - since
  return passed < 0 || passed >= span
}
