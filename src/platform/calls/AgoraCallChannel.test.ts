import { expect, test, vi } from 'vitest'
import { wait } from '@/core/wait'
import { AgoraCallChannel } from './AgoraCallChannel'

interface Track {
  name: string
}

/** A fake client of the call service: every step takes 5 ms, and only one track can be published. */
const service = vi.hoisted(() => {
  const published: Track[] = []
  const pause = () => new Promise((resolve) => setTimeout(resolve, 5))
  const client = {
    on() {},
    removeAllListeners() {},
    join: pause,
    async publish(tracks: Track | Track[]) {
      await pause()
      published.push(...[tracks].flat())
      if (published.length > 1) throw new Error('CAN_NOT_PUBLISH_MULTIPLE_AUDIO_TRACKS')
    },
    async unpublish(track: Track) {
      await pause()
      published.splice(published.indexOf(track), 1)
    },
  }
  return {
    published,
    setParameter() {},
    setLogLevel() {},
    createClient: () => client,
    createCustomAudioTrack: ({ mediaStreamTrack }: { mediaStreamTrack: Track }) => mediaStreamTrack,
  }
})
vi.mock('agora-rtc-sdk-ng/min', () => ({ default: service }))

test.each([0, 3, 7, 12])(
  'a microphone that is changed %i ms after joining has begun is the only one heard',
  async (delay) => {
    const events = {
      joined() {},
      left() {},
      cameraTurned() {},
      connectionChanged() {},
      connectionLost() {},
    }
    const options = { isVideo: false, events, receive() {} }
    const channel = await AgoraCallChannel.open('app', options)
    const send = (name: string) => channel.send('audio', { name } as unknown as MediaStreamTrack)
    service.published.length = 0
    await send('ear')
    const joining = channel.join('Phone_1', 'anna')
    await wait(delay)
    await Promise.all([send('loud'), send('ear again'), joining])
    expect(service.published).toEqual([{ name: 'ear again' }])
  },
)
