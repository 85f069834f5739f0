import { expect } from 'vitest'
import type { Phone } from './Phone'

/**
 * Waits until the phone has stored everything it knows. If it were closed earlier, the names in its
 * chats might be missing.
 */
export async function keepWhatIsKnown({ page }: Phone): Promise<void> {
  const countEntries = () =>
    page.evaluate(async () => {
      const opening = indexedDB.open('boxes')
      await new Promise((resolve) => (opening.onsuccess = resolve))
      const counting = opening.result.transaction('account').objectStore('account').count()
      await new Promise((resolve) => (counting.onsuccess = resolve))
      opening.result.close()
      return counting.result
    })
  const seen: number[] = []
  const isAtRest = async () => {
    seen.push(await countEntries())
    return seen.length > 3 && new Set(seen.slice(-4)).size === 1
  }
  await expect.poll(isAtRest, { interval: 400 }).toBe(true)
}
