import { beforeEach, expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import type { Documents } from '@/platform/documents/Documents'
import type { Data } from '@/platform/documents/documentTypes'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import type { MapController } from '@/ui/map/MapController'
import { LocationRequest } from './LocationRequest'

const minute = 60_000
const map = {
  animateCamera: vi.fn<MapController['animateCamera']>(),
  setRippleEffect: vi.fn<MapController['setRippleEffect']>(),
}
let request: LocationRequest
/** `tell` writes to the device's state document, `answer` to the watch's response. */
let tell: (data: Data) => void
let answer: (data: Data) => void

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(ToastUtils, 'showToastAlert').mockReturnValue()
  vi.spyOn(ToastUtils, 'showToastSuccess').mockReturnValue()
  const follow: Documents['follow'] = (path, hear) => {
    let isOpen = true
    const write = (data: Data) =>
      isOpen && hear({ id: '', data, isFromServer: true, hasPendingWrites: false })
    if (path.at(-1) === 'location') answer = write
    else tell = write
    return () => (isOpen = false)
  }
  provide('Documents', () => ({ follow }) as unknown as Documents)
  request = new LocationRequest(map as unknown as MapController)
})

const ask = async (isWatch: boolean, refresh = async () => true) => {
  void request.ask({ imei: '1', isWatch, refresh })
  tell({ timestampunix: '5', refreshlocationunix: '1' })
  if (isWatch) answer({ latitude: 1, longitude: 2, createdateunix: 5 })
  await vi.advanceTimersByTimeAsync(10)
}

test('an old position is no response; a new one is shown on the map', async () => {
  await ask(true)
  expect(request.isWaiting).toBe(true)
  answer({ latitude: 3, longitude: 4, createdateunix: 6 })
  expect(map.animateCamera).toHaveBeenCalledWith(3, 4)
  expect(ToastUtils.showToastSuccess).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(2 * minute)
  expect(ToastUtils.showToastAlert).not.toHaveBeenCalled()
})

test.each([true, false])('a newer time counts as a response (watch: %s)', async (isWatch) => {
  await ask(isWatch)
  tell({ timestampunix: '5', refreshlocationunix: '9' })
  tell({ timestampunix: '4' })
  expect(request.isWaiting).toBe(true)
  tell({ timestampunix: '7', latitude: 3, longitude: 4 })
  expect(request.isWaiting).toBe(false)
  expect(ToastUtils.showToastSuccess).toHaveBeenCalledOnce()
})

test('a device that doesn’t know where it is has no updated location', async () => {
  await ask(true)
  answer({ latitude: 0, longitude: 0, createdateunix: 6 })
  expect(request.isWaiting).toBe(false)
  expect(ToastUtils.showToastSuccess).not.toHaveBeenCalled()
  expect(ToastUtils.showToastAlert).toHaveBeenCalledExactlyOnceWith('location_unknown')
})

test.each([
  ['the device doesn’t respond', async () => true],
  ['the request never arrives', () => new Promise<boolean>(() => {})],
])('when %s, a message appears after a minute', async (_, refresh) => {
  await ask(true, refresh)
  await vi.advanceTimersByTimeAsync(minute - 20)
  expect(request.isWaiting).toBe(true)
  await vi.advanceTimersByTimeAsync(20)
  expect(request.isWaiting).toBe(false)
  expect(ToastUtils.showToastAlert).toHaveBeenCalledOnce()
})

test('the rings around the marker disappear when the card closes', async () => {
  await ask(true)
  expect(map.setRippleEffect).toHaveBeenLastCalledWith(true, '1')
  request.close()
  expect(map.setRippleEffect).toHaveBeenLastCalledWith(false, '1')
})

test('a refused request stops waiting at once, without a second message', async () => {
  await ask(true, async () => false)
  expect(request.isWaiting).toBe(false)
  await vi.advanceTimersByTimeAsync(2 * minute)
  expect(ToastUtils.showToastAlert).not.toHaveBeenCalled()
})

test('after all watches were asked, none is asked again for a minute', async () => {
  request.rest(Date.now() - 20_000)
  const refresh = vi.fn<() => Promise<boolean>>(async () => true)
  await request.ask({ imei: '1', isWatch: true, refresh })
  expect(refresh).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(40_000)
  expect(request.isWaiting).toBe(false)
  for (const past of [Date.now() - minute, Date.now() + 60 * minute]) request.rest(past)
  expect(request.isWaiting).toBe(false)
})
