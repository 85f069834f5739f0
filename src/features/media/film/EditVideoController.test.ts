import { beforeEach, expect, test, vi } from 'vitest'
import type { Navigator } from '@/app/Navigator'
import { provide } from '@/core/registry'
import { Logger } from '@/platform/log/Logger'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import type { CutFilm } from './cutFilm'
import { EditVideoController } from './EditVideoController'
import type { Cutting } from './FilmPart'

const cut = vi.fn<CutFilm>()
vi.mock('./cutFilm', () => ({ prepareCut: () => cut }))
vi.mock('./coverOf', () => ({ coverOf: () => Promise.reject(new Error('No cover')) }))

const withdraw = vi.fn<Navigator['withdraw']>()
const page = {}
const source = new File(['film'], 'film.mov')

function openEditor(): EditVideoController {
  const controller = new EditVideoController({ film: source }, page)
  controller.open({ duration: 30, currentTime: 0, pause() {} } as HTMLVideoElement)
  return controller
}

beforeEach(() => {
  vi.stubGlobal('cancelAnimationFrame', () => {})
  withdraw.mockReset()
  provide('Navigator', () => ({ withdraw }) as unknown as Navigator)
  provide('Logger', () => new Logger(() => {}))
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response())
  vi.spyOn(ToastUtils, 'showToastInfo').mockReturnValue()
})

test('a video of 60 MiB is accepted, even without a cover, and a larger one is refused', async () => {
  const warn = vi.spyOn(ToastUtils, 'showToastWarning').mockReturnValue()
  const editor = openEditor()
  const bytes = new Uint8Array(62_914_561)
  cut.mockResolvedValueOnce(new File([bytes], 'film_1.mp4'))
  await editor.exportVideoToQuiroMoments()
  expect(withdraw).not.toHaveBeenCalled()
  expect(warn).toHaveBeenCalledOnce()
  expect(editor.progress).toBeUndefined()

  const film = new File([bytes.subarray(1)], 'film_2.mp4')
  cut.mockResolvedValueOnce(film)
  await editor.exportVideoToQuiroMoments()
  expect(withdraw).toHaveBeenCalledExactlyOnceWith(page, { film, cover: undefined })
})

test('a failed export shows an error and can be repeated', async () => {
  const alert = vi.spyOn(ToastUtils, 'showToastAlert').mockReturnValue()
  const editor = openEditor()
  cut.mockRejectedValueOnce(new Error('Out of memory'))
  await editor.exportVideoToQuiroMoments()
  expect(alert).toHaveBeenCalledExactlyOnceWith('Error on export video :(')
  expect([editor.message, editor.progress]).toEqual(['Error on export video :(', undefined])

  cut.mockResolvedValueOnce(source)
  await editor.exportVideoToQuiroMoments()
  expect(editor.message).toBe('')
  expect(withdraw).toHaveBeenCalledOnce()
})

test('closing the page aborts the export without an error message', async () => {
  const alert = vi.spyOn(ToastUtils, 'showToastAlert').mockReturnValue()
  const editor = openEditor()
  const started = new Promise<Cutting>((resolve) => {
    cut.mockImplementationOnce((cutting) => {
      resolve(cutting)
      return new Promise((_resolve, reject) =>
        cutting.signal.addEventListener('abort', () => reject(cutting.signal.reason as Error)),
      )
    })
  })
  const exporting = editor.exportVideoToQuiroMoments()
  await started
  editor.onClose()
  await exporting
  expect(alert).not.toHaveBeenCalled()
  expect(withdraw).not.toHaveBeenCalled()
})
