import { expect, it, vi } from 'vitest'
import { Channel } from './Channel'

it('closes the session of a client that does not reconnect', () => {
  vi.useFakeTimers()
  const stream = { receive: vi.fn<() => void>(), close: vi.fn<() => void>() }
  const closed = vi.fn<() => void>()
  const channel = new Channel(() => stream, closed)
  vi.advanceTimersByTime(59_000)
  expect(channel.state).toEqual([0, 0, 0])
  expect(closed).not.toHaveBeenCalled()
  vi.advanceTimersByTime(2000)
  expect(closed).toHaveBeenCalledOnce()
  expect(stream.close).toHaveBeenCalledOnce()
})
