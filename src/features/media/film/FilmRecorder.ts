import {
  BufferTarget,
  getFirstEncodableVideoCodec,
  MediaStreamAudioTrackSource,
  MediaStreamVideoTrackSource,
  Mp4OutputFormat,
  Output,
  Quality,
} from 'mediabunny'
import { reportError } from '@/core/reportError'

/** Records the camera and the microphone into a video file, which is kept in memory only. */
export class FilmRecorder {
  private readonly target = new BufferTarget()
  private readonly output = new Output({ format: new Mp4OutputFormat(), target: this.target })
  private hasPictures = false
  /** Each rejects if its track fails, which `stop` then reports. They never resolve. */
  private readonly failing: Promise<void>[] = []

  static async start(camera: MediaStream): Promise<FilmRecorder> {
    const codec = await getFirstEncodableVideoCodec(['avc', 'vp9', 'av1'])
    const pictures = camera.getVideoTracks()[0]
    if (!codec || !pictures) throw new Error('This phone can’t record videos.')
    const recorder = new FilmRecorder(await listen())
    const { output, microphone } = recorder
    // High quality, since the editor compresses the video later. The phone may be turned while
    // recording.
    const source = new MediaStreamVideoTrackSource(pictures, {
      codec,
      quality: new Quality('high'),
      sizeChangeBehavior: 'contain',
      onEncodedPacket: () => (recorder.hasPictures = true),
    })
    output.addVideoTrack(source)
    recorder.watch(source.errorPromise)
    if (microphone) {
      const quality = new Quality('high')
      const sound = new MediaStreamAudioTrackSource(microphone, { codec: 'opus', quality })
      output.addAudioTrack(sound)
      recorder.watch(sound.errorPromise)
    }
    try {
      await output.start()
    } catch (error) {
      // The camera may have been closed meanwhile. Nothing else would turn off the microphone.
      microphone?.stop()
      throw error
    }
    return recorder
  }

  private constructor(private readonly microphone: MediaStreamAudioTrack | undefined) {}

  /** Resolves to undefined if the camera delivered no frame. */
  async stop(): Promise<File | undefined> {
    try {
      await Promise.race([this.output.finalize(), ...this.failing])
    } finally {
      this.microphone?.stop()
    }
    if (!this.hasPictures) return undefined
    return new File([this.target.buffer!], `${Date.now()}.mp4`, { type: 'video/mp4' })
  }

  async cancel(): Promise<void> {
    this.microphone?.stop()
    await this.output.cancel()
  }

  private watch(failing: Promise<void>): void {
    failing.catch(() => {})
    this.failing.push(failing)
  }
}

/** Another app may be using the microphone. A video without sound is better than none. */
async function listen(): Promise<MediaStreamAudioTrack | undefined> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
    return stream.getAudioTracks()[0]
  } catch (error) {
    reportError('FilmRecorder.listen', error)
    return undefined
  }
}
