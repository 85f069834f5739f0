import { beforeEach, expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import { wait } from '@/core/wait'
import { Logger } from '@/platform/log/Logger'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { HeldShutter } from './HeldShutter'

const film = new File(['film'], 'film.mp4')
const recorder = vi.hoisted(() => ({
  start: vi.fn<() => Promise<object>>(),
  stop: vi.fn<() => Promise<File>>(),
  cancel: vi.fn<() => void>(),
}))
vi.mock('./FilmRecorder', () => ({
  FilmRecorder: { start: () => recorder.start() },
}))
vi.mock('@/platform/device/haptics', () => ({ haptics: { heavy() {} } }))

beforeEach(() => {
  vi.useFakeTimers()
  provide('Logger', () => new Logger(() => {}))
  vi.spyOn(ToastUtils, 'showToastAlert').mockReturnValue()
  recorder.start.mockReset().mockResolvedValue(recorder)
  recorder.stop.mockReset().mockResolvedValue(film)
  recorder.cancel.mockReset()
})

/** Resolves to the recorded videos, and to whether the shutter needn't take a photo. */
async function hold(time: number) {
  const films: File[] = []
  const shutter = new HeldShutter((one) => films.push(one))
  void shutter.hold({} as MediaStream)
  await vi.advanceTimersByTimeAsync(time)
  const isDone = await shutter.release()
  await vi.runAllTimersAsync()
  return { films, isDone }
}

test.each([
  ['held a little too long for a photo', 0, 300],
  ['released before a slow phone records', 2000, 1500],
  ['released when a slow phone has just begun', 2000, 2200],
])('a shutter %s takes one', async (_, delay, time) => {
  recorder.start.mockImplementation(() => wait(delay).then(() => recorder))
  expect(await hold(time)).toEqual({ films: [], isDone: false })
  expect(recorder.cancel).toHaveBeenCalledOnce()
})

test('a held shutter records a video, and no photo in its place if that fails', async () => {
  expect(await hold(1500)).toEqual({ films: [film], isDone: true })
  recorder.stop.mockRejectedValue(new Error('Out of memory'))
  expect(await hold(1500)).toEqual({ films: [], isDone: true })
  expect(ToastUtils.showToastAlert).toHaveBeenCalledExactlyOnceWith('camera_desc')
  recorder.start.mockRejectedValue(new DOMException('A phone call', 'NotReadableError'))
  expect(await hold(1500)).toEqual({ films: [], isDone: true })
  expect(ToastUtils.showToastAlert).toHaveBeenLastCalledWith('device_in_use')
})
