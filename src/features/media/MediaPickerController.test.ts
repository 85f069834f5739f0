import { observable, runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import type { Navigator } from '@/app/Navigator'
import { provide } from '@/core/registry'
import { ImageUtils } from '@/platform/device/ImageUtils'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { LiveCamera } from './LiveCamera'
import { MediaPickerController } from './MediaPickerController'

vi.mock('@/platform/device/lifecycle', () => ({ followLifecycle: () => () => {} }))
vi.mock('./canBeShown', () => ({ canBeShown: async () => true }))
vi.mock('./getCameras', () => ({ getCameras: async () => [] }))

const own = {}

/** Only the page on top counts. */
function providePages() {
  const withdraw = vi.fn<Navigator['withdraw']>(async () => {})
  const open = vi.fn<() => Promise<object>>(async () => ({ film }))
  const pages = observable({ withdraw, open, page: own, current: '' }, {}, { deep: false })
  provide('Navigator', () => pages as unknown as Navigator)
  const cover = (current: string) => runInAction(() => Object.assign(pages, { page: {}, current }))
  const uncover = () => runInAction(() => (pages.page = own))
  return { withdraw, open, cover, uncover }
}

const film = new File(['film'], 'film.mp4')

test('the camera closes while its page is covered, and the page closes when another app shares a picture', () => {
  const steps: string[] = []
  vi.spyOn(LiveCamera.prototype, 'open').mockImplementation(
    async ({ mayAsk = true } = {}) => void steps.push(mayAsk ? 'ask and open' : 'open'),
  )
  vi.spyOn(LiveCamera.prototype, 'close').mockImplementation(() => void steps.push('close'))
  const { withdraw, cover, uncover } = providePages()
  const picker = new MediaPickerController({}, own)
  picker.onReady()
  cover('/ChatPage')
  uncover()
  expect(steps).toEqual(['ask and open', 'close', 'open'])
  expect(withdraw).not.toHaveBeenCalled()
  cover('/SharingChatScreen')
  expect(withdraw).toHaveBeenCalledExactlyOnceWith(own)
  picker.onClose()
  cover('/ChatPage')
  expect(steps).toEqual(['ask and open', 'close', 'open', 'close', 'close'])
})

test('of more than three chosen photos only the first three are used, and the user is told', async () => {
  vi.spyOn(LiveCamera.prototype, 'open').mockResolvedValue()
  const tell = vi.spyOn(ToastUtils, 'showToastInfo').mockImplementation(() => {})
  const { withdraw } = providePages()
  const picker = new MediaPickerController({ multiImage: true }, own)
  const photos = [1, 2, 3, 4].map((name) => new File(['photo'], `${name}.jpg`))
  vi.spyOn(ImageUtils, 'compressImage').mockImplementation(async (photo) => photo as File)
  const choose = vi.spyOn(ImageUtils, 'choose').mockResolvedValue(photos.slice(0, 3))
  await picker.chooseFromGallery()
  expect(tell).not.toHaveBeenCalled()
  choose.mockResolvedValue(photos)
  await picker.chooseFromGallery()
  expect(withdraw.mock.lastCall?.[1]).toMatchObject({ files: photos.slice(0, 3) })
  expect(tell).toHaveBeenCalledExactlyOnceWith('only_first_photos', { short: false })
})

test('a recording that ends while a chat covers the camera is edited once the chat has closed', async () => {
  vi.spyOn(LiveCamera.prototype, 'open').mockResolvedValue()
  const { withdraw, open, cover, uncover } = providePages()
  const picker = new MediaPickerController({}, own)
  picker.onReady()
  cover('/ChatPage')
  await picker.edit({ film, isRecording: true })
  expect(open).not.toHaveBeenCalled()
  uncover()
  const picked = { files: [film], isVideo: true, thumbnail: undefined, isRecording: true }
  await vi.waitFor(() => expect(withdraw).toHaveBeenCalledExactlyOnceWith(own, picked))
  expect(open).toHaveBeenCalledOnce()
})
