import type { Locator } from 'playwright-core'

/** The 95th percentile of the time between frames while a long list is scrolled up, in ms. */
export async function slowFrame(list: Locator): Promise<number> {
  return list.evaluate(async (scroller) => {
    const frames: number[] = []
    let last = performance.now()
    for (let count = 0; count < 300; count++) {
      scroller.scrollTop -= 60
      await new Promise(requestAnimationFrame)
      const now = performance.now()
      frames.push(now - last)
      last = now
    }
    return frames.toSorted((a, b) => a - b)[285]!
  })
}
