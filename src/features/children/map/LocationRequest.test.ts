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
/** Writes into the device's state, and into the watch's own answer. */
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

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const ask = async (isWatch: boolean, refresh = async () => true) => {
  void request.ask({ imei: '1', isWatch, refresh })
  tell({ timestampunix: '5', refreshlocationunix: '1' })
  if (isWatch) answer({ latitude: 1, longitude: 2, createdateunix: 5 })
  await vi.advanceTimersByTimeAsync(10)
}

test('what stood there before is no answer; the new place is shown', async () => {
  await ask(true)
  expect(request.isWaiting).toBe(true)
  answer({ latitude: 3, longitude: 4, createdateunix: 6 })
  expect(map.animateCamera).toHaveBeenCalledWith(3, 4)
  expect(ToastUtils.showToastSuccess).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(2 * minute)
  expect(ToastUtils.showToastAlert).not.toHaveBeenCalled()
})

test.each([true, false])('a newer time in its state is an answer (watch: %s)', async (isWatch) => {
  await ask(isWatch)
  tell({ timestampunix: '5', refreshlocationunix: '9' })
  tell({ timestampunix: '4' })
  expect(request.isWaiting).toBe(true)
  tell({ timestampunix: '7', latitude: 0, longitude: 0 })
  expect(request.isWaiting).toBe(false)
  expect(ToastUtils.showToastSuccess).toHaveBeenCalledOnce()
})

test.each([
  ['nobody answers', async () => true],
  ['the question never gets through', () => new Promise<boolean>(() => {})],
])('when %s, a minute ends with a sentence', async (_, refresh) => {
  await ask(true, refresh)
  await vi.advanceTimersByTimeAsync(minute - 20)
  expect(request.isWaiting).toBe(true)
  await vi.advanceTimersByTimeAsync(20)
  expect(request.isWaiting).toBe(false)
  expect(ToastUtils.showToastAlert).toHaveBeenCalledOnce()
})

test('the rings around a marker end with the card that asked', async () => {
  await ask(true)
  expect(map.setRippleEffect).toHaveBeenLastCalledWith(true, '1')
  request.close()
  expect(map.setRippleEffect).toHaveBeenLastCalledWith(false, '1')
})

test('a question that was refused ends at once, and adds no second reason', async () => {
  await ask(true, async () => false)
  expect(request.isWaiting).toBe(false)
  await vi.advanceTimersByTimeAsync(2 * minute)
  expect(ToastUtils.showToastAlert).not.toHaveBeenCalled()
})

test('after all watches were asked, there is nothing to ask for the rest of a minute', async () => {
  request.rest(Date.now() - 20_000)
  const refresh = vi.fn<() => Promise<boolean>>(async () => true)
  await request.ask({ imei: '1', isWatch: true, refresh })
  expect(refresh).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(40_000)
  expect(request.isWaiting).toBe(false)
  for (const past of [Date.now() - minute, Date.now() + 60 * minute]) request.rest(past)
  expect(request.isWaiting).toBe(false)
})
