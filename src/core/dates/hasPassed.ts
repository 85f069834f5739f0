/**
 * Whether `span` ms have passed since `since`, by the phone's clock, which also runs while the phone
 * sleeps. True if the clock was set back, since then nobody knows.
 */
export function hasPassed(span: number, since: number): boolean {
  const passed = Date.now() - since
  return passed < 0 || passed >= span
}
