import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { useController } from '../controllers/useController'
import { lazily } from './lazily'

const begin = vi.fn<() => void>()

function SlowPage() {
  useController(() => ({ onInit: begin, onReady() {}, onClose() {} }))
  return Array.from({ length: 10 }, (_, index) => <SlowRow key={index} />)
}

function SlowRow() {
  keepBusy(10)
  return <p>A row</p>
}

function keepBusy(milliseconds: number): void {
  const start = performance.now()
  while (performance.now() - start < milliseconds);
}

const Page = lazily(async () => SlowPage)

test('a page has one controller, also if the user taps while it is drawn', async () => {
  function Frame() {
    const [taps, setTaps] = useState(0)
    return (
      <>
        <button onClick={() => setTaps(taps + 1)}>{taps}</button>
        <Page />
      </>
    )
  }
  begin.mockImplementationOnce(
    () => void setTimeout(() => document.querySelector('button')!.click()),
  )
  const screen = await render(<Frame />)
  await expect.element(screen.getByText('A row').first()).toBeVisible()
  expect(begin).toHaveBeenCalledOnce()
})
