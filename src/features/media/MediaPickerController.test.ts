import { observable, runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import type { Navigator } from '@/app/Navigator'
import { provide } from '@/core/registry'
import { LiveCamera } from './LiveCamera'
import { MediaPickerController } from './MediaPickerController'

vi.mock('@/platform/device/lifecycle', () => ({ followLifecycle: () => () => {} }))
vi.mock('./getCameras', () => ({ getCameras: async () => [] }))

test('the camera rests while another page lies above it', () => {
  const steps: string[] = []
  vi.spyOn(LiveCamera.prototype, 'open').mockImplementation(async () => void steps.push('open'))
  vi.spyOn(LiveCamera.prototype, 'close').mockImplementation(() => void steps.push('close'))
  const pages = observable({ current: '/AllinOneCameraGalleryImageVideoPicker' })
  provide('Navigator', () => pages as unknown as Navigator)
  const goTo = (name: string) => runInAction(() => (pages.current = name))

  const picker = new MediaPickerController({})
  picker.onReady()
  goTo('/ChatPage')
  goTo('/AllinOneCameraGalleryImageVideoPicker')
  expect(steps).toEqual(['open', 'close', 'open'])
  picker.onClose()
  goTo('/ChatPage')
  expect(steps).toHaveLength(4)
})
