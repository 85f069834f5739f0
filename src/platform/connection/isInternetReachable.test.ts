import { expect, test, vi } from 'vitest'
import { isInternetReachable } from './isInternetReachable'

test('a result is reused for a moment, but not after the clock was set back', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const ask = vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new TypeError('No connection'))
  expect(await isInternetReachable()).toBe(false)
  ask.mockResolvedValue(new Response())
  expect(await isInternetReachable()).toBe(false)
  vi.setSystemTime(Date.now() - 3_600_000)
  expect(await isInternetReachable()).toBe(true)
  expect(ask).toHaveBeenCalledTimes(2)
})
