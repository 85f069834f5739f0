import { afterEach, beforeEach, expect, test, vi } from 'vitest'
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
let write: (data: Data) => void
let place: readonly string[]

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(ToastUtils, 'showToastAlert').mockReturnValue()
  vi.spyOn(ToastUtils, 'showToastSuccess').mockReturnValue()
  const follow: Documents['follow'] = (path, tell) => {
    place = path
    write = (data) => tell({ id: '', data, isFromServer: true, hasPendingWrites: false })
    return () => (write = () => {})
  }
  provide('Documents', () => ({ follow }) as unknown as Documents)
  request = new LocationRequest(map as unknown as MapController)
})

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const ask = async (isWatch: boolean, before: Data, refresh = async () => true) => {
  void request.ask({ imei: '1', isWatch, refresh })
  write(before)
  await vi.advanceTimersByTimeAsync(10)
}

test('what stood there before is no answer; the new place is shown', async () => {
  await ask(true, { latitude: 1, longitude: 2, createdateunix: 5 })
  expect(place.slice(-2)).toEqual(['deviceStream', 'location'])
  expect(request.isWaiting).toBe(true)
  write({ latitude: 3, longitude: 4, createdateunix: 6 })
  expect(map.animateCamera).toHaveBeenCalledWith(3, 4)
  expect(ToastUtils.showToastSuccess).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(2 * minute)
  expect(ToastUtils.showToastAlert).not.toHaveBeenCalled()
})

test('a phone has answered when its time is new, not when it was asked', async () => {
  await ask(false, { timestampunix: '5' })
  write({ timestampunix: '5', refreshlocationunix: '9' })
  expect(request.isWaiting).toBe(true)
  write({ timestampunix: '7', latitude: 0, longitude: 0 })
  expect(request.isWaiting).toBe(false)
})

test.each([
  ['nobody answers', async () => true, minute],
  ['the question never gets through', () => new Promise<boolean>(() => {}), minute],
  ['the server refuses', async () => false, 0],
])('when %s, the wait ends with a sentence', async (_, refresh, after) => {
  await ask(true, {}, refresh)
  await vi.advanceTimersByTimeAsync(Math.max(0, after - 20))
  expect(request.isWaiting).toBe(after > 0)
  await vi.advanceTimersByTimeAsync(20)
  expect(request.isWaiting).toBe(false)
  expect(ToastUtils.showToastAlert).toHaveBeenCalledOnce()
})

test('after all watches were asked, there is nothing to ask for the rest of a minute', async () => {
  request.rest(Date.now() - 20_000)
  const refresh = vi.fn<() => Promise<boolean>>(async () => true)
  await request.ask({ imei: '1', isWatch: true, refresh })
  expect(refresh).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(40_000)
  expect(request.isWaiting).toBe(false)
  request.rest(Date.now() - minute)
  expect(request.isWaiting).toBe(false)
})
