import { beforeEach, expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import type { PermissionHelper } from '@/platform/permissions/PermissionHelper'
import { VoiceNote } from './VoiceNote'

const onSend = vi.fn<(recording: File) => void>()
const microphones: MediaStreamTrack[] = []
let voice: VoiceNote

beforeEach(() => {
  onSend.mockClear()
  microphones.length = 0
  const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async (wanted) => {
    const stream = await open(wanted)
    microphones.push(...stream.getTracks())
    return stream
  })
  provide('PermissionHelper', () => ({ microphoneGranted: true }) as PermissionHelper)
  voice = new VoiceNote()
  voice.onSend = onSend
})

const speakFor = (seconds: number) =>
  vi.waitFor(() => expect(voice.seconds).toBeGreaterThan(seconds))
const isSilent = () => microphones.every(({ readyState }) => readyState === 'ended')

test('the recording is sent when the finger is lifted', async () => {
  void voice.press()
  await speakFor(1)
  await voice.release()
  expect(onSend).toHaveBeenCalledOnce()
  expect(onSend.mock.calls[0]![0].size).toBeGreaterThan(1000)
  expect(voice.isRecording).toBe(false)
  expect(isSilent()).toBe(true)
})

test.each<[string, () => Promise<void>]>([
  ['cancelled by sliding', async () => (voice.slide(129), voice.release())],
  ['discarded by the page or its button', () => voice.discard()],
])('a recording that was %s isn’t sent', async (_, end) => {
  void voice.press()
  await speakFor(1)
  await end()
  expect(onSend).not.toHaveBeenCalled()
  expect(voice).toMatchObject({ isRecording: false, isCancelArmed: false })
  expect(isSilent()).toBe(true)
})

test('a finger that slides away and back still sends', async () => {
  void voice.press()
  voice.slide(129)
  expect(voice.isCancelArmed).toBe(true)
  voice.slide(130)
  await speakFor(1)
  await voice.release()
  expect(onSend).toHaveBeenCalledOnce()
})

test('a quick tap sends nothing, even before the microphone is open', async () => {
  const pressed = voice.press()
  await voice.release()
  await pressed
  expect(onSend).not.toHaveBeenCalled()
  expect(microphones).toHaveLength(1)
  expect(isSilent()).toBe(true)
})

test('the press that asks for the microphone permission records nothing', async () => {
  const getMicrophonePermission = vi.fn<() => Promise<boolean>>().mockResolvedValue(true)
  const permissions = { microphoneGranted: false, getMicrophonePermission }
  provide('PermissionHelper', () => permissions as unknown as PermissionHelper)
  await voice.press()
  expect(getMicrophonePermission).toHaveBeenCalledOnce()
  expect(voice.isRecording).toBe(false)
  expect(microphones).toHaveLength(0)
})
