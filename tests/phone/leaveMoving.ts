import type { Locator } from 'playwright-core'

/**
 * Scrolls the list of this row a little, and opens another tab in the next frame. Playwright's own tap
 * would wait until the list stands still.
 */
export const leaveMoving = (row: Locator, tab: 'home' | 'chat'): Promise<void> =>
  row.evaluate(async (element, index) => {
    let list = element
    while (!/auto|scroll/.test(getComputedStyle(list).overflowY))
      list = (list.assignedSlot ?? list.parentElement)!
    list.scrollBy(0, -20)
    await new Promise(requestAnimationFrame)
    document.querySelectorAll<HTMLElement>('[role=tab]')[index]!.click()
  }, ['home', 'chat'].indexOf(tab))
