import { expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { DownloadInfoprovider } from './DownloadInfoprovider'
import { saveVideoToGallery } from './saveMedia'

const saveFromWeb = vi.hoisted(() => vi.fn<(address: string, file: object) => Promise<void>>())
vi.mock('@/platform/device/saveToGallery', () => ({ saveFromWeb }))

test('a video is saved even if the storage has no CORS rules', async () => {
  provide('DownloadInfoprovider', () => new DownloadInfoprovider())
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  const tell = vi.spyOn(ToastUtils, 'showToastSuccess').mockReturnValue()
  const address = 'https://storage.example.com/film?alt=media'
  await saveVideoToGallery(address)
  expect(saveFromWeb).toHaveBeenCalledExactlyOnceWith(
    address,
    expect.objectContaining({ type: 'video/mp4' }),
  )
  expect(tell).toHaveBeenCalledOnce()
})
