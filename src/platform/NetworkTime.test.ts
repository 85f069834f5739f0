import { beforeEach, expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import type { Documents } from './documents/Documents'
import { NetworkTime } from './NetworkTime'

vi.mock('./environment', () => ({ environment: () => 'http://time' }))

const documents = { time: async (): Promise<number | undefined> => undefined }
beforeEach(() => provide('Documents', () => documents as Documents))

test('a time server that does not respond delays only the first caller', async () => {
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

test('a request that failed offline is repeated when the time is needed again', async () => {
  const ask = vi.fn<typeof fetch>().mockRejectedValueOnce(new TypeError('Failed to fetch'))
  vi.stubGlobal('fetch', ask)
  const time = new NetworkTime()
  expect(await time.isSure()).toBe(false)
  ask.mockImplementation(async () => Response.json(Date.now() + 60_000))
  expect(await time.isSure()).toBe(true)
})

const now = 1_798_000_000_700

test.each([
  ['milliseconds', now, 0, 0],
  ['milliseconds to a slow clock', now, -5000, 5000],
  ['a second that the clock is in', 1_798_000_000, 0, 0],
  ['a second to a clock that is slow', 1_798_000_000, -5000, 4800],
  ['a second to a clock that is a little fast', 1_798_000_000, 400, -600],
  ['parts of a second', 1_798_000_000.7, -5000, 5000],
  [
    'seconds in an object',
    { week_number: 51, datetime: '2026-12-23T05:46:40.7+00:00', unixtime: 1_798_000_000 },
    -5000,
    4800,
  ],
  ['milliseconds in an object', { id: 1_700_000_000, timestamp: String(now) }, -5000, 5000],
])('a time service may respond with %s', async (_, reply, clock, offset) => {
  vi.spyOn(Date, 'now').mockReturnValue(now + clock)
  vi.stubGlobal('fetch', async () => Response.json(reply))
  const time = new NetworkTime()
  expect(await time.measure()).toBe(offset)
  expect(await time.isSure()).toBe(true)
})

test.each([
  ['a page of a hotel', new Response('<p id="1798000000">Welcome!</p>')],
  ['a number of something else', Response.json({ id: 1_798_000_000, uptime: 5000 })],
  ['the time of an error', Response.json({ timestamp: 1_798_000_000_000 }, { status: 500 })],
])('%s is not taken for the time', async (_, response) => {
  vi.stubGlobal('fetch', async () => response)
  const time = new NetworkTime()
  expect(await time.measure()).toBe(0)
  expect(await time.isSure()).toBe(false)
})

test('if the time service fails, the document database gives the time', async () => {
  vi.spyOn(Date, 'now').mockReturnValue(now)
  vi.stubGlobal('fetch', async () => Response.json({}, { status: 503 }))
  provide('Documents', () => ({ time: async () => now + 5000 }) as unknown as Documents)
  const time = new NetworkTime()
  expect(await time.isSure()).toBe(true)
  expect(time.now() - Date.now()).toBe(5000)
})
