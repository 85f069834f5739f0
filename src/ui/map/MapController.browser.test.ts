import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { MapHandle } from '@/platform/map/MapHandle'
import { MapController } from './MapController'

const emptyStyle = `data:application/json,${JSON.stringify({ version: 8, sources: {}, layers: [] })}`
const home = { latitude: 1.34, longitude: 103.8 }
const school = { latitude: 1.35, longitude: 103.81 }

const container = document.createElement('div')
const controller = new MapController()
let covered = { left: 0, top: 0, right: 0, bottom: 0 }
const picture = () => container.querySelector('.map-marker img')

beforeEach(async () => {
  container.style.cssText = 'width: 390px; height: 800px'
  document.body.append(container)
  const start = { ...home, zoom: 14 }
  const covers = () => [covered]
  controller.onMapCreated(await MapHandle.open(container, { styleUrl: emptyStyle, start, covers }))
})

afterEach(() => {
  controller.map?.close()
  container.remove()
})

test('a child keeps its picture while it moves, and gets a new one when it has changed', () => {
  controller.addCustomMarker(true, home, 'mia', { avatar: 'https://nowhere.example/old.png' })
  const first = picture()
  controller.addCustomMarker(true, school, 'mia', { avatar: 'https://nowhere.example/old.png' })
  expect(picture()).toBe(first)
  controller.addCustomMarker(true, school, 'mia', { avatar: '' })
  expect(picture()).not.toBe(first)
  controller.removeMarker('mia')
  controller.addCustomMarker(false, home, 'mia')
  expect(picture()).not.toBeNull()
})

test('a position is moved into view only if something covers it', async () => {
  const before = controller.map!.camera
  covered = { left: 0, top: 500, right: 390, bottom: 800 }
  await controller.reveal(home)
  expect(controller.map!.camera).toEqual(before)
  covered = { left: 0, top: 380, right: 390, bottom: 800 }
  await controller.reveal(home)
  await vi.waitFor(() => expect(controller.map!.toScreen(home).y).toBeCloseTo(190, 0))
})
