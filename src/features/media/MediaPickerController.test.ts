import { observable, runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import type { Navigator } from '@/app/Navigator'
import { provide } from '@/core/registry'
import { LiveCamera } from './LiveCamera'
import { MediaPickerController } from './MediaPickerController'

vi.mock('@/platform/device/lifecycle', () => ({ followLifecycle: () => () => {} }))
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

test('the camera rests below other pages, and goes when a picture comes from elsewhere', () => {
  const steps: string[] = []
  vi.spyOn(LiveCamera.prototype, 'open').mockImplementation(async () => void steps.push('open'))
  vi.spyOn(LiveCamera.prototype, 'close').mockImplementation(() => void steps.push('close'))
  const { withdraw, cover, uncover } = providePages()
  const picker = new MediaPickerController({}, own)
  picker.onReady()
  cover('/ChatPage')
  uncover()
  expect(steps).toEqual(['open', 'close', 'open'])
  expect(withdraw).not.toHaveBeenCalled()
  cover('/SharingChatScreen')
  expect(withdraw).toHaveBeenCalledExactlyOnceWith(own)
  picker.onClose()
  cover('/ChatPage')
  expect(steps).toEqual(['open', 'close', 'open', 'close', 'close'])
})

test('a film that is ready when a chat lies above is edited after it, and goes out', async () => {
  vi.spyOn(LiveCamera.prototype, 'open').mockResolvedValue()
  const { withdraw, open, cover, uncover } = providePages()
  const picker = new MediaPickerController({}, own)
  picker.onReady()
  cover('/ChatPage')
  await picker.edit({ film })
  expect(open).not.toHaveBeenCalled()
  uncover()
  const picked = { files: [film], isVideo: true, thumbnail: undefined }
  await vi.waitFor(() => expect(withdraw).toHaveBeenCalledExactlyOnceWith(own, picked))
  expect(open).toHaveBeenCalledOnce()
})
