import '../theme.css'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { wait } from '@/core/wait'
import { setEnvironment } from '@/platform/environment'
import { MapButton } from './MapButton'
import { MapController } from './MapController'
import { MapWidget } from './MapWidget'
import { SlidingPanel } from './SlidingPanel'

setEnvironment('MAP_STYLE_URL=data:application/json,{"version":8,"sources":{},"layers":[]}')

const corners = [
  [1.341, 103.801],
  [1.341, 103.809],
  [1.349, 103.801],
  [1.349, 103.809],
] as const

const nothing = () => {}
const boxes = (selector: string) =>
  [...document.querySelectorAll(selector)].map((one) => one.getBoundingClientRect())

test('the camera shows the markers beside the buttons and panels on the map, even if a panel is just opening', async () => {
  const controller = new MapController()
  const page = (isOpen: boolean) => (
    <div style={{ width: 390, height: 700 }}>
      <MapWidget
        controller={controller}
        above={<p data-testid="cover" style={{ height: 150, margin: 0 }} />}
        below={
          <>
            <div style={{ padding: 20, pointerEvents: 'none', textAlign: 'end' }}>
              <div data-testid="cover" style={{ display: 'inline-block', pointerEvents: 'auto' }}>
                <MapButton picture="layout" label="Map type" onClick={nothing} />
              </div>
            </div>
            <div data-testid="cover">
              <SlidingPanel isOpen={isOpen} onChange={nothing} openHeight="200px" label="Children">
                Mia
              </SlidingPanel>
            </div>
          </>
        }
      />
    </div>
  )
  const screen = await render(page(false))
  await vi.waitFor(() => expect(controller.map).toBeDefined())
  for (const [latitude, longitude] of corners)
    controller.addCustomMarker(true, { latitude, longitude }, `${latitude} ${longitude}`)
  const isClear = () =>
    boxes('.map-marker').every((marker) =>
      boxes('[data-testid=cover]').every(
        (cover) =>
          marker.right <= cover.left ||
          marker.left >= cover.right ||
          marker.bottom <= cover.top ||
          marker.top >= cover.bottom,
      ),
    )
  await controller.moveCameraWithinBounds()
  expect(isClear()).toBe(true)
  // The others may be out of view, but not below a button.
  const ids = controller.getMarkerList().map(({ id }) => id)
  const [ground, , button] = [...boxes('.map-view'), ...boxes('[data-testid=cover]')]
  const spot = { x: button!.x + 24 - ground!.x, y: button!.y + 24 - ground!.y }
  controller.addCustomMarker(true, controller.map!.toPosition(spot), 'under the button')
  expect(isClear()).toBe(false)
  await controller.moveCameraWithinBounds(ids)
  expect(isClear()).toBe(true)

  await screen.rerender(page(true))
  await controller.animateCameraWithinBounds(90)
  await vi.waitFor(() => expect(boxes('[data-testid=cover]').at(-1)!.height).toBe(200))
  await vi.waitFor(() => expect(isClear()).toBe(true))
})

test('the panels stand still when the user returns to the map from another page', async () => {
  const controller = new MapController()
  const page = (isCovered: boolean) => (
    <div hidden={isCovered} style={{ width: 390, height: 700 }}>
      <MapWidget controller={controller} below={<div style={{ height: 200 }} />} />
    </div>
  )
  const screen = await render(page(false))
  await vi.waitFor(() => expect(controller.map).toBeDefined())
  for (const isCovered of [true, false]) {
    await screen.rerender(page(isCovered))
    await wait(100)
    expect(document.getAnimations()).toEqual([])
  }
})

test('a page that closes removes only its own map', async () => {
  const controller = new MapController()
  const show = () =>
    render(<MapWidget controller={controller} />, {
      container: document.body.appendChild(document.createElement('div')),
    })
  const first = await show()
  await vi.waitFor(() => expect(controller.map).toBeDefined())
  const { map } = controller
  const second = await show()
  await vi.waitFor(() => expect(controller.map).not.toBe(map))
  await first.unmount()
  expect(controller.map).toBeDefined()
  await second.unmount()
  expect(controller.map).toBeUndefined()
})
