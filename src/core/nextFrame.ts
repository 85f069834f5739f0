import { wait } from './wait'

let next: Promise<void> | undefined

/**
 * Resolves once the next frame is on the screen: for work that would delay it. All callers of one frame
 * go on together, so that React draws what they add at once.
 */
export function nextFrame(): Promise<void> {
  if (typeof requestAnimationFrame === 'undefined') return wait()
  next ??= new Promise((resolve) => {
    requestAnimationFrame(() => {
      next = undefined
      // The frame is painted after its animation callbacks.
      setTimeout(resolve)
    })
  })
  return next
}
