import { afterEach, expect, test, vi } from 'vitest'
import { isInternetReachable } from './isInternetReachable'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('an answer serves for a moment, and not until a clock that was put back has caught up', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const ask = vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new TypeError('No line'))
  expect(await isInternetReachable()).toBe(false)
  ask.mockResolvedValue(new Response())
  expect(await isInternetReachable()).toBe(false)
  vi.setSystemTime(Date.now() - 3_600_000)
  expect(await isInternetReachable()).toBe(true)
  expect(ask).toHaveBeenCalledTimes(2)
})
