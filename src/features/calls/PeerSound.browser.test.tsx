import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { PeerSound } from './PeerSound'

test('the output that was chosen before the other person’s sound arrives is used for it', async () => {
  const { mediaDevices } = navigator
  const microphone = await mediaDevices.getUserMedia({ audio: true })
  const devices = await mediaDevices.enumerateDevices()
  const isOther = ({ kind, deviceId }: MediaDeviceInfo) =>
    kind === 'audiooutput' && deviceId !== 'default'
  const outputId = devices.find(isOther)!.deviceId
  const media = new MediaStream()
  const screen = await render(<PeerSound media={media} />)
  await screen.rerender(<PeerSound media={media} outputId={outputId} />)
  const player = document.querySelector('audio')!
  for (const track of microphone.getAudioTracks()) media.addTrack(track)
  await expect.poll(() => player.sinkId, { timeout: 3000 }).toBe(outputId)
  for (const track of microphone.getAudioTracks()) track.stop()
})
