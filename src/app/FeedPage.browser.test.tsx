import { useState } from 'react'
import { flushSync } from 'react-dom'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { useController } from '@/ui/controllers/useController'
import { FeedPage } from './FeedPage'

const begin = vi.fn<() => void>()

vi.mock('@/features/moments/feed/QuiroMomentsView', () => ({ QuiroMomentsView: SlowFeed }))

function SlowFeed() {
  useController(() => ({ onInit: begin, onReady() {}, onClose() {} }))
  return Array.from({ length: 10 }, (_, index) => <SlowRow key={index} />)
}

function SlowRow() {
  const start = performance.now()
  while (performance.now() - start < 10);
  return <p>A post</p>
}

test('the feed is created once, also if the user taps while it is drawn', async () => {
  let tap = () => {}
  function Tab() {
    const [taps, setTaps] = useState(0)
    tap = () => flushSync(() => setTaps(taps + 1))
    return <FeedPage isTabRoot />
  }
  begin.mockImplementationOnce(() => void setTimeout(tap))
  const screen = await render(<Tab />)
  await expect.element(screen.getByText('A post').first()).toBeVisible()
  expect(begin).toHaveBeenCalledOnce()
})
