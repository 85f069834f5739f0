import { afterEach, expect, test, vi } from 'vitest'
import { NetworkTime } from './NetworkTime'

vi.mock('./environment', () => ({ environment: () => 'http://time' }))
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('a time server that keeps silent holds up only the first who needs it', async () => {
  vi.useFakeTimers()
  const ask = vi.fn<typeof fetch>(
    (_, init) =>
      new Promise((_resolve, reject) => init!.signal!.addEventListener('abort', () => reject())),
  )
  vi.stubGlobal('fetch', ask)
  vi.spyOn(AbortSignal, 'timeout').mockImplementation((patience) => {
    const controller = new AbortController()
    setTimeout(() => controller.abort(), patience)
    return controller.signal
  })
  const time = new NetworkTime()
  const first = time.isSure()
  await vi.advanceTimersByTimeAsync(3000)
  expect(await first).toBe(false)
  expect(await time.isSure()).toBe(false)
  expect(ask).toHaveBeenCalledOnce()

  await vi.advanceTimersByTimeAsync(60_000)
  ask.mockImplementation(async () => Response.json(Date.now() + 5000))
  expect(await time.isSure()).toBe(true)
  expect(time.now() - Date.now()).toBe(5000)
})

test('a time that a missing line kept back is there as soon as the line is', async () => {
  const ask = vi.fn<typeof fetch>().mockRejectedValueOnce(new TypeError('Failed to fetch'))
  vi.stubGlobal('fetch', ask)
  const time = new NetworkTime()
  expect(await time.isSure()).toBe(false)
  ask.mockImplementation(async () => Response.json(Date.now() + 60_000))
  expect(await time.isSure()).toBe(true)
})
