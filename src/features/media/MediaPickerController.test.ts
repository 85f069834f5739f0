import { observable, runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import type { Navigator } from '@/app/Navigator'
import { provide } from '@/core/registry'
import { LiveCamera } from './LiveCamera'
import { MediaPickerController } from './MediaPickerController'

vi.mock('@/platform/device/lifecycle', () => ({ followLifecycle: () => () => {} }))
vi.mock('./getCameras', () => ({ getCameras: async () => [] }))

test('the camera rests below other pages, and goes when a picture comes from elsewhere', () => {
  const steps: string[] = []
  vi.spyOn(LiveCamera.prototype, 'open').mockImplementation(async () => void steps.push('open'))
  vi.spyOn(LiveCamera.prototype, 'close').mockImplementation(() => void steps.push('close'))
  const page = { withdraw: vi.fn<Navigator['withdraw']>(async () => {}), page: {} }
  const pages = observable(
    { ...page, current: '/AllinOneCameraGalleryImageVideoPicker' },
    {},
    { deep: false },
  )
  provide('Navigator', () => pages as unknown as Navigator)
  const goTo = (name: string) => runInAction(() => (pages.current = name))

  const picker = new MediaPickerController({})
  picker.onReady()
  goTo('/ChatPage')
  goTo('/AllinOneCameraGalleryImageVideoPicker')
  expect(steps).toEqual(['open', 'close', 'open'])
  expect(page.withdraw).not.toHaveBeenCalled()
  goTo('/SharingChatScreen')
  expect(page.withdraw).toHaveBeenCalledExactlyOnceWith(page.page)
  picker.onClose()
  goTo('/ChatPage')
  expect(steps).toEqual(['open', 'close', 'open', 'close', 'close'])
})
