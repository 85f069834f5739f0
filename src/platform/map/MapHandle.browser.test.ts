import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextFrame } from '@/core/nextFrame'
import { wait } from '@/core/wait'
import type { LatLng } from './LatLng'
import { MapHandle } from './MapHandle'

const emptyStyle = `data:application/json,${JSON.stringify({ version: 8, sources: {}, layers: [] })}`
const home: LatLng = { latitude: 1.34, longitude: 103.8 }
const school: LatLng = { latitude: 1.35, longitude: 103.81 }

let container: HTMLElement
let map: MapHandle

beforeEach(async () => {
  container = document.createElement('div')
  container.style.cssText = 'width: 390px; height: 800px'
  document.body.append(container)
  map = await MapHandle.open(container, { styleUrl: emptyStyle, start: { ...home, zoom: 14 } })
})

afterEach(() => {
  map.close()
  container.remove()
})

const avatar = () => {
  const element = document.createElement('div')
  element.style.cssText = 'width: 50px; height: 50px'
  return element
}
const place = (id: string, position: LatLng, onTap?: () => void) =>
  map.markers.place({ id, position, element: avatar(), label: `Little ${id}`, onTap })
const visibleMarkers = () =>
  [...container.querySelectorAll<HTMLElement>('.map-marker')].filter((marker) => marker.offsetWidth)
const onScreen = (element: HTMLElement) => {
  const { x, y, width, height } = element.getBoundingClientRect()
  const frame = container.getBoundingClientRect()
  return { x: x + width / 2 - frame.x, y: y + height / 2 - frame.y }
}

test('the map keeps its size while a page covers it, and then takes that of its place', async () => {
  const canvas = container.querySelector('canvas')!
  const size = () => [canvas.width / devicePixelRatio, canvas.height / devicePixelRatio]
  await nextFrame()
  container.style.display = 'none'
  await wait(200)
  expect(size()).toEqual([390, 800])
  container.style.cssText = 'width: 300px; height: 500px'
  await vi.waitFor(() => expect(size()).toEqual([300, 500]))
})

test('a child that went far away while a page covered the map is in view on return', async () => {
  const { camera } = map
  container.style.display = 'none'
  await map.reveal({ latitude: 1.5, longitude: 103.9 })
  expect(map.camera).toEqual(camera)
  container.style.display = ''
  await vi.waitFor(() => expect(map.camera.latitude).toBeCloseTo(1.5))
})

test('one marker is shown at zoom 15, several with the padding around them', async () => {
  place('mia', school)
  await map.fitMarkers({ padding: 90 })
  expect(map.camera.zoom).toBeCloseTo(15)
  expect(map.camera.latitude).toBeCloseTo(school.latitude)

  place('leo', home)
  await map.fitMarkers({ padding: 90, isAnimated: false })
  const [left, right] = [map.toScreen(home), map.toScreen(school)]
  expect(left.x).toBeCloseTo(90, 0)
  expect(right.x).toBeCloseTo(300, 0)

  await map.fitMarkers({ padding: 90, ids: ['leo', 'nobody'], isAnimated: false })
  expect(map.camera).toMatchObject({ zoom: 15, latitude: expect.closeTo(home.latitude) as number })
})

test('markers that would cover each other can all be seen and tapped, at every zoom', async () => {
  const tapped: string[] = []
  const nextDoor = { ...home, longitude: home.longitude + 0.0003 }
  place('mia', home, () => tapped.push('mia'))
  place('leo', home, () => tapped.push('leo'))
  place('ida', nextDoor, () => tapped.push('ida'))
  const isClear = () => {
    const [mia, leo, ida] = visibleMarkers().map(onScreen)
    const gaps = [
      [mia!, leo!],
      [leo!, ida!],
      [ida!, mia!],
    ].map(([one, other]) => Math.hypot(one!.x - other!.x, one!.y - other!.y))
    return Math.min(...gaps) > 48
  }
  await vi.waitFor(() => expect(isClear()).toBe(true))
  await map.moveTo(home, { zoom: 20 })
  await vi.waitFor(() => {
    expect(onScreen(visibleMarkers()[2]!).x).toBeCloseTo(map.toScreen(nextDoor).x, 0)
    expect(isClear()).toBe(true)
  })
  visibleMarkers().forEach((marker) => marker.click())
  expect(tapped).toEqual(['mia', 'leo', 'ida'])
})

test('an exact marker stays on its position, even if others are there', async () => {
  for (const id of ['start', 'end'])
    map.markers.place({ id, position: home, element: avatar(), isExact: true })
  place('mia', home)
  await new Promise(requestAnimationFrame)
  await new Promise(requestAnimationFrame)
  for (const marker of visibleMarkers())
    expect(onScreen(marker).x).toBeCloseTo(map.toScreen(home).x, 0)
})

test('a marker placed again keeps its picture and moves to its new position with an animation', async () => {
  place('mia', home)
  const [before] = visibleMarkers()
  const picture = before!.firstElementChild
  map.markers.place({ id: 'mia', position: school })
  expect(onScreen(before!).x).toBeCloseTo(map.toScreen(home).x, 0)
  await vi.waitFor(() => expect(onScreen(before!).x).toBeCloseTo(map.toScreen(school).x, 0))
  expect(visibleMarkers()).toEqual([before])
  expect(before!.firstElementChild).toBe(picture)
})

test('a marker keeps its position while the map is panned and zoomed, even across the date line', async () => {
  const standsAt = (position: LatLng) =>
    vi.waitFor(() => {
      const seen = onScreen(visibleMarkers()[0]!)
      const expected = map.toScreen(position)
      expect([seen.x - expected.x, seen.y - expected.y]).toEqual([
        expect.closeTo(0, 0),
        expect.closeTo(0, 0),
      ])
    })
  place('mia', home)
  await map.moveTo(school, { isAnimated: false })
  await standsAt(home)
  map.markers.place({ id: 'mia', position: school })
  await standsAt(school)
  await map.moveTo(home, { zoom: 16, isAnimated: false })
  await standsAt(school)

  map.markers.remove('mia')
  place('ida', { latitude: 0, longitude: 179.999 })
  await map.moveTo({ latitude: 0, longitude: -179.999 }, { isAnimated: false })
  expect(Math.abs(onScreen(visibleMarkers()[0]!).x - 195)).toBeLessThan(195)
})

test('a screen reader says who is in a cluster', async () => {
  map.markers.isClustering = true
  place('mia', home)
  place('leo', home)
  const cluster = () => visibleMarkers().find((marker) => marker.textContent === '2')
  await vi.waitFor(() => expect(cluster()?.ariaLabel).toBe('2: Little leo, Little mia'))
})

test('clearing removes all markers, even those in clusters', async () => {
  map.markers.isClustering = true
  place('mia', home)
  place('leo', home)
  place('ida', school)
  await vi.waitFor(() => expect(visibleMarkers().map((m) => m.textContent)).toEqual(['', '2']))

  map.markers.select('mia')
  await vi.waitFor(() => expect(visibleMarkers()).toHaveLength(3))
  map.markers.select()
  map.markers.clear()
  await vi.waitFor(() => expect(container.querySelectorAll('.map-marker')).toHaveLength(0))
  expect(map.markers.list).toEqual([])
  await expect(map.moveToNearestMarker()).resolves.toBeUndefined()
})

test('a movement that is replaced by another one still resolves', async () => {
  const first = map.moveTo(school, { zoom: 16 })
  const second = map.moveTo(home, { zoom: 17 })
  await Promise.all([first, second])
  expect(map.camera).toMatchObject({ zoom: 17, latitude: expect.closeTo(home.latitude) as number })
})
