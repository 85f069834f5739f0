import type { Page } from 'playwright-core'

/** The 95th percentile of the frames while a finger pushes up through some hundred messages. */
export async function slowFrame(page: Page): Promise<number> {
  return page.evaluate(async () => {
    const scroller = document.querySelector('[role=log]')!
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
