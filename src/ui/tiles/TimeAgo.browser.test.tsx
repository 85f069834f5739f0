import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { TimeAgo } from './TimeAgo'

test('the text is updated as time passes, without a new rendering of its parent', async () => {
  vi.useFakeTimers()
  const screen = await render(<TimeAgo moment={new Date().toISOString()} />)
  expect(screen.container.textContent).toBe('just_now')
  await vi.advanceTimersByTimeAsync(3 * 60_000)
  expect(screen.container.textContent).toBe('minutes_ago')
})
