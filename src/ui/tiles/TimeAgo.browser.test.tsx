import { afterEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { TimeAgo } from './TimeAgo'

afterEach(() => void vi.useRealTimers())

test('what has just happened is older after a while, though nobody draws it anew', async () => {
  vi.useFakeTimers()
  const screen = await render(<TimeAgo moment={new Date().toISOString()} />)
  expect(screen.container.textContent).toBe('just_now')
  await vi.advanceTimersByTimeAsync(3 * 60_000)
  expect(screen.container.textContent).toBe('minutes_ago')
})
