const LONGEST = 2000

/** Ends when the phone has nothing better to do, or has been busy for long. */
export function whenIdle(): Promise<void> {
  return new Promise((resolve) => {
    if (typeof requestIdleCallback === 'undefined') setTimeout(resolve)
    else requestIdleCallback(() => resolve(), { timeout: LONGEST })
  })
}
