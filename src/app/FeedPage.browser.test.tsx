import { useState } from 'react'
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
  keepBusy(10)
  return <p>A post</p>
}

function keepBusy(milliseconds: number): void {
  const start = performance.now()
  while (performance.now() - start < milliseconds);
}

test('the feed is created once, also if the user taps while it is drawn', async () => {
  function Tab() {
    const [taps, setTaps] = useState(0)
    return (
      <>
        <button onClick={() => setTaps(taps + 1)}>{taps}</button>
        <FeedPage isTabRoot />
      </>
    )
  }
  begin.mockImplementationOnce(
    () => void setTimeout(() => document.querySelector('button')!.click()),
  )
  const screen = await render(<Tab />)
  await expect.element(screen.getByText('A post').first()).toBeVisible()
  expect(begin).toHaveBeenCalledOnce()
})
