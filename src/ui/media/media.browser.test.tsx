import '@ionic/core/css/core.css'
import '../theme.css'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { wait } from '@/core/wait'
import { Dialogs } from '../dialogs/Dialogs'
import { IonApp } from '../ionic/IonApp'
import { setupIonic } from '../ionic/setupIonic'
import { CarouselWithIndicator } from './CarouselWithIndicator'
import { asClock, CountdownWidget } from './CountdownWidget'
import { showFullScreenImage } from './FullScreenImage'
import { FullScreenPages } from './FullScreenPages'

setupIonic({ mode: 'ios', animated: false })

test.each([
  [65, '1:05'],
  [0, '0:00'],
  [3599, '59:59'],
  [3600, '1:00:00'],
  [36_061, '10:01:01'],
])('%i seconds read %s', (seconds, expected) => {
  expect(asClock(seconds)).toBe(expected)
})

test('a countdown reports its end once, and starts again only with another time', async () => {
  const onFinished = vi.fn<() => void>()
  const screen = await render(<CountdownWidget seconds={1} onFinished={onFinished} />)
  await expect.element(screen.getByText('0:01')).toBeVisible()
  await expect.poll(() => onFinished.mock.calls.length).toBe(1)
  await screen.rerender(<CountdownWidget seconds={1} onFinished={onFinished} />)
  await expect.element(screen.getByText('0:00')).toBeVisible()
  await screen.rerender(<CountdownWidget seconds={65} onFinished={onFinished} />)
  await expect.element(screen.getByText('1:05')).toBeVisible()
  expect(onFinished).toHaveBeenCalledTimes(1)
})

test.each([
  ['a single picture', ['logo'], 0.11, 0.09],
  ['a gallery', ['logo', 'avatar'], 0.21, 0.19],
])('%s closes when it is pushed far enough', async (_, pictures, far, near) => {
  const screen = await render(
    <IonApp>
      <Dialogs />
    </IonApp>,
  )
  let isOpen = true
  const closed = showFullScreenImage({ pictures }).then(() => (isOpen = false))
  await expect.element(screen.getByRole('button', { name: 'back' })).toBeVisible()
  await push(near)
  await wait(100)
  expect(isOpen).toBe(true)
  await push(far)
  await closed
})

test('a picture isn’t scaled down, is enlarged around the tapped point, and stays on the screen', async () => {
  const width = 1500
  const height = Math.round((width * innerHeight) / innerWidth)
  const canvas = new OffscreenCanvas(width, height)
  canvas.getContext('2d')!.fillRect(0, 0, width, height)
  const large = await canvas.convertToBlob({ type: 'image/jpeg' })
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(large))
  await render(
    <IonApp>
      <Dialogs />
    </IonApp>,
  )
  void showFullScreenImage({ pictures: [`https://pictures.test/${Date.now()}.jpg`] })
  const picture = () => [...document.querySelectorAll<HTMLImageElement>('ion-modal img')].at(-1)!
  await expect.poll(() => picture()?.naturalWidth).toBe(width)

  const send = async (type: string, clientX: number, clientY: number) => {
    const finger = { bubbles: true, pointerId: 1, clientX, clientY }
    picture().dispatchEvent(new PointerEvent(type, finger))
    await new Promise(requestAnimationFrame)
  }
  for (const type of ['pointerdown', 'pointerup', 'pointerdown', 'pointerup'])
    await send(type, 0, innerHeight)
  const { left, bottom } = picture().getBoundingClientRect()
  expect([Math.round(left), Math.round(bottom)]).toEqual([0, innerHeight])
  await send('pointerdown', 0, 0)
  await send('pointermove', 5000, 0)
  expect(Math.round(picture().getBoundingClientRect().left)).toBe(0)
})

test('a long screenshot is shown whole, and can be enlarged until it is readable', async () => {
  const long = '<svg xmlns="http://www.w3.org/2000/svg" width="1000" height="20000"/>'
  const address = `data:image/svg+xml,${encodeURIComponent(long)}`
  await render(
    <div style={{ position: 'fixed', inset: 0 }}>
      <FullScreenPages onClose={() => {}} pages={[<img key={0} alt="" src={address} />]} />
    </div>,
  )
  const picture = document.querySelector('img')!
  await picture.decode()
  const { height } = picture.getBoundingClientRect()
  expect(height).toBe(innerHeight)

  const send = async (type: string, pointerId: number, clientX: number) => {
    const finger = { bubbles: true, pointerId, clientX, clientY: innerHeight / 2 }
    picture.dispatchEvent(new PointerEvent(type, finger))
    await new Promise(requestAnimationFrame)
  }
  const middle = innerWidth / 2
  const enlarged = () => picture.getBoundingClientRect().height / height
  for (const type of ['pointerdown', 'pointerup', 'pointerdown', 'pointerup'])
    await send(type, 1, middle)
  const shownWidth = innerHeight / 20
  expect(enlarged()).toBeCloseTo(innerWidth / shownWidth)
  await send('pointerdown', 1, middle - 1)
  await send('pointerdown', 2, middle + 1)
  await send('pointermove', 2, middle + 1000)
  expect(enlarged()).toBeCloseTo(20_000 / innerHeight)
})

async function push(part: number): Promise<void> {
  const picture = document.querySelector('ion-modal img')!
  const send = async (type: string, clientY: number) => {
    const finger = { bubbles: true, pointerId: 1, clientX: 100, clientY }
    picture.dispatchEvent(new PointerEvent(type, finger))
    await new Promise(requestAnimationFrame)
  }
  await send('pointerdown', 100)
  await send('pointermove', 100 + part * window.innerHeight)
  await send('pointerup', 100 + part * window.innerHeight)
}

test('a carousel goes on from the last page to the first', async () => {
  const screen = await render(
    <div style={{ width: 300 }}>
      <CarouselWithIndicator items={['One', 'Two']} height={90} sliderHeight={60} enableScroll />
    </div>,
  )
  const view = screen.getByText('One').first().element().parentElement!
  const middle = () => {
    const { left, top } = view.getBoundingClientRect()
    return document.elementFromPoint(left + 150, top + 10)?.textContent
  }
  // Two copies of pages come before the first one.
  await expect.poll(() => view.scrollLeft).toBe(600)
  view.scrollBy({ left: 300 })
  await expect.poll(() => view.scrollLeft).toBe(900)
  view.scrollBy({ left: 300 })
  await expect.poll(() => view.scrollLeft).toBe(600)
  expect(middle()).toBe('One')
})

test('a carousel draws only the pages that a swipe can reach', async () => {
  const items = ['One', 'Two', 'Three', 'Four', 'Five']
  const screen = await render(
    <div style={{ width: 300 }}>
      <CarouselWithIndicator items={items} height={90} sliderHeight={60} enableScroll />
    </div>,
  )
  const view = screen.getByText('One').first().element().parentElement!
  const drawn = () => items.filter((item) => view.textContent!.includes(item))
  await expect.poll(drawn).toEqual(['One', 'Two', 'Five'])
  await expect.poll(() => view.scrollLeft).toBe(600)
  view.scrollBy({ left: 300 })
  await expect.poll(drawn).toEqual(['One', 'Two', 'Three'])
})
