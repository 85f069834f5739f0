import { ALL_FORMATS, BlobSource, Input } from 'mediabunny'
import { expect, test, vi } from 'vitest'
import { VoiceRecorder } from './VoiceRecorder'

test('a recording is a small AAC file', async () => {
  const tell = vi.fn<(seconds: number, level: number) => void>()
  const recorder = await VoiceRecorder.start(tell)
  await vi.waitFor(() => expect(tell.mock.lastCall?.[0]).toBeGreaterThan(2))
  const file = await recorder.stop()

  expect(file.name).toMatch(/^Recording\d{13}\.aac$/)
  const input = new Input({ source: new BlobSource(file), formats: ALL_FORMATS })
  expect(await input.getMimeType()).toContain('audio/mp4')
  const track = await input.getPrimaryAudioTrack()
  expect(track).toMatchObject({ codec: 'aac', numberOfChannels: 1, sampleRate: 16_000 })
  expect(await input.computeDuration()).toBeCloseTo(tell.mock.lastCall![0], 0)
  expect(file.size).toBeLessThan(10_000)

  // The browser's fake microphone beeps once a second.
  const decoded = await new AudioContext().decodeAudioData(await file.arrayBuffer())
  expect(Math.max(...decoded.getChannelData(0))).toBeGreaterThan(0.05)
  expect(Math.max(...tell.mock.calls.map(([, level]) => level))).toBeGreaterThan(40)
})

test('recording stops after the longest time and keeps what was said', async () => {
  const tell = vi.fn<(seconds: number, level: number) => void>()
  const recorder = await VoiceRecorder.start(tell, 1)
  const isSilent = () => expect(recorder).toHaveProperty('track.readyState', 'ended')
  await vi.waitFor(isSilent)
  const file = await recorder.stop()
  const input = new Input({ source: new BlobSource(file), formats: ALL_FORMATS })
  expect(await input.computeDuration()).toBeCloseTo(1, 0)
  expect(tell.mock.lastCall![0]).toBeCloseTo(1, 1)
})
