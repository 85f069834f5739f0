import { expect, test, vi } from 'vitest'
import { FilmRecorder } from './FilmRecorder'

test('the microphone is turned off if a recording can’t start', async () => {
  const { mediaDevices } = navigator
  const camera = await mediaDevices.getUserMedia({ video: true })
  const opening = vi.spyOn(mediaDevices, 'getUserMedia')
  for (const track of camera.getTracks()) track.stop()
  await expect(FilmRecorder.start(camera)).rejects.toThrow('ended')
  const microphone = await opening.mock.results[0]!.value
  expect(microphone.getTracks()[0].readyState).toBe('ended')
})
