import { wait } from './wait'

const LONGEST = 2000

/** Resolves when the phone is idle, or after two seconds. At the start, the first page comes first. */
export async function whenIdle(): Promise<void> {
  if (typeof requestIdleCallback === 'undefined') return wait()
  // The phone also seems idle while the first page waits for its files.
  firstPage ??= Promise.race([firstContent(), wait(LONGEST)])
  await firstPage
  await new Promise((resolve) => requestIdleCallback(resolve, { timeout: LONGEST }))
}

let firstPage: Promise<void> | undefined

/** Resolves when the browser has drawn the first text or picture. */
function firstContent(): Promise<void> {
  return new Promise((resolve) => {
    const observer = new PerformanceObserver((paints) => {
      if (paints.getEntriesByName('first-contentful-paint').length === 0) return
      observer.disconnect()
      resolve()
    })
    observer.observe({ type: 'paint', buffered: true })
  })
}
