import { expect, test, vi } from 'vitest'
import { LiveCamera } from './LiveCamera'

test('switching cameras while the first one starts shows only the second', async () => {
  const stop = vi.fn<() => void>()
  const wake: (() => void)[] = []
  const getUserMedia = ({ video }: { video: MediaTrackConstraints }) =>
    new Promise((resolve) =>
      wake.push(() => resolve({ side: video.facingMode, getTracks: () => [{ stop }] })),
    )
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  const camera = new LiveCamera()
  const opening = [camera.open()]
  await vi.waitFor(() => expect(wake).toHaveLength(1))
  opening.push(camera.flip())
  wake[0]!()
  await vi.waitFor(() => expect(wake).toHaveLength(2))
  // Phones open a second camera only after the first is closed.
  expect(stop).toHaveBeenCalledOnce()
  wake[1]!()
  await Promise.all(opening)
  expect(camera.stream).toMatchObject({ side: 'user' })
})

test('a camera that another app uses can be opened later', async () => {
  const stream = { getTracks: () => [] }
  const inUse = new DOMException('In use', 'NotReadableError')
  const getUserMedia = vi.fn<() => Promise<object>>().mockRejectedValueOnce(inUse)
  vi.stubGlobal('navigator', {
    mediaDevices: { getUserMedia: getUserMedia.mockResolvedValue(stream) },
  })
  const camera = new LiveCamera()
  await camera.open()
  expect(camera).toMatchObject({ stream: undefined, failure: 'device_in_use' })
  await camera.open()
  expect(camera).toMatchObject({ stream, failure: undefined })
})
