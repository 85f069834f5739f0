import { expect, test } from 'vitest'
import { cdp, userEvent } from 'vitest/browser'
import { useState } from 'react'
import { render } from 'vitest-browser-react'
import { wait } from '@/core/wait'
import { useLongPress } from './useLongPress'

/** The part of Chromium's DevTools protocol that Vitest's types lack. */
interface Touches {
  send(
    method: 'Input.dispatchTouchEvent',
    touch: { type: 'touchStart' | 'touchEnd'; touchPoints: { x: number; y: number }[] },
  ): Promise<void>
}

test('lifting the finger after a long press doesn’t tap the menu that it has opened', async () => {
  const done: string[] = []
  function Message() {
    const [isOpen, setOpen] = useState(false)
    const press = useLongPress(() => setOpen(true))
    const entry = { position: 'fixed', inset: 0 } as const
    return (
      <>
        <p {...press}>Good night</p>
        {isOpen && (
          <button style={entry} onClick={() => done.push('deleted')}>
            Delete
          </button>
        )}
      </>
    )
  }
  const screen = await render(<Message />)
  const { x, y } = screen.getByText('Good night').element().getBoundingClientRect()
  const touch = (type: 'touchStart' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    (cdp() as unknown as Touches).send('Input.dispatchTouchEvent', { type, touchPoints })

  await touch('touchStart', [{ x: x + 5, y: y + 5 }])
  const entry = screen.getByRole('button')
  await expect.element(entry).toBeVisible()
  await wait(200)
  await touch('touchEnd', [])
  expect(done).toEqual([])

  // Keys work at once, and so does the next tap.
  ;(entry.element() as HTMLElement).focus()
  await userEvent.keyboard('{Enter}')
  expect(done).toHaveLength(1)
  await entry.click()
  expect(done).toHaveLength(2)
})
