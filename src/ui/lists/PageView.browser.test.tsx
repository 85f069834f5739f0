import { useState } from 'react'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { nextFrame } from '@/core/nextFrame'
import { wait } from '@/core/wait'

// As in WebViews before version 114, which lack this event.
Reflect.deleteProperty(globalThis, 'onscrollend')
addEventListener('scrollend', (event) => event.stopPropagation(), { capture: true })
const { PageView } = await import('./PageView')

test('without `scrollend`, pages turn once they have come to rest', async () => {
  const turned: number[] = []
  function Pages() {
    const [index, setIndex] = useState(0)
    const turn = (next: number) => {
      turned.push(next)
      setIndex(next)
    }
    return (
      <div style={{ width: 300 }}>
        <PageView pages={['One', 'Two', 'Three']} index={index} onChange={turn} isEndless />
      </div>
    )
  }
  const { container } = await render(<Pages />)
  const view = container.querySelector<HTMLElement>('div > div > div')!
  // Two copies of pages come before the first one.
  await expect.poll(() => view.scrollLeft).toBe(600)

  // Without snapping, the pages stay between two places, as under a finger that rests.
  view.style.scrollSnapType = 'none'
  view.scrollBy({ left: 100 })
  await wait(300)
  expect(view.scrollLeft).toBe(700)

  view.style.scrollSnapType = ''
  view.scrollBy({ left: 200 })
  await expect.poll(() => turned).toEqual([1])

  // The user opens another tab while the pages are still moving.
  view.scrollBy({ left: 300 })
  await nextFrame()
  container.hidden = true
  await wait(300)
  expect(turned).toEqual([1])
})
