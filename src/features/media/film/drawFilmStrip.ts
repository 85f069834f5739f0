import { EncodedPacketSink, VideoSampleSink } from 'mediabunny'
import { openFilm, picturesOf } from './openFilm'

/** Fills a canvas with thumbnails, from the beginning of the video to its end. */
export async function drawFilmStrip(
  canvas: HTMLCanvasElement,
  film: File,
  signal: AbortSignal,
): Promise<void> {
  const context = canvas.getContext('2d')!
  const track = await picturesOf(openFilm(film))
  const packets = new EncodedPacketSink(track)
  const samples = new VideoSampleSink(track)
  const length = await track.computeDuration()
  const count = Math.round(canvas.width / (0.75 * canvas.height))
  const width = canvas.width / count
  for (let place = 0; place < count && !signal.aborted; place++) {
    const time = ((place + 0.5) * length) / count
    // Key frames decode fastest, so take one if it is near enough.
    const alone = (await packets.getKeyPacket(time))?.timestamp ?? 0
    const sample = await samples.getSample(time - alone < length / count ? alone : time)
    if (!sample) continue
    const { displayWidth, displayHeight } = sample
    const scale = Math.min(displayWidth / width, displayHeight / canvas.height)
    const [w, h] = [width * scale, canvas.height * scale]
    const [x, y] = [(displayWidth - w) / 2, (displayHeight - h) / 2]
    sample.draw(context, x, y, w, h, place * width, 0, width, canvas.height)
    sample.close()
  }
}
