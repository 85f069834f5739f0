import { registerAacEncoder } from '@mediabunny/aac-encoder'
import {
  BufferTarget,
  Conversion,
  Mp4OutputFormat,
  Output,
  Quality,
  type DiscardedTrack,
} from 'mediabunny'
import { mostPictureRate, SOUND_RATE, widthFor, type Cutting, type FilmPart } from './FilmPart'
import { openFilm, picturesOf } from './openFilm'

// Not every phone that makes H.264 makes AAC.
registerAacEncoder()

/** Of a film that moves as families do, each pixel needs about so many bits a second. */
const BITS_PER_PIXEL = 3

/** Ends with nothing when this phone can't read the film or has no encoder of its own. */
export async function prepareWithPhone(
  part: FilmPart,
): Promise<((cutting: Cutting) => Promise<Blob>) | undefined> {
  const { film, start, end } = part
  const input = openFilm(film)
  const target = new BufferTarget()
  const conversion = await Conversion.init({
    input,
    output: new Output({ format: new Mp4OutputFormat({ fastStart: 'in-memory' }), target }),
    tracks: 'primary',
    trim: { start, end },
    // Never a word more than was chosen.
    copy: { boundaryPolicy: 'shrink' },
    video: {
      codec: 'avc',
      forceTranscode: true,
      ...(await pictureShape(part)),
    },
    // Most phones write the right sound already.
    audio: async (track) => {
      if ((await track.getCodec()) === 'aac') return {}
      return { codec: 'aac', quality: new Quality({ bitrate: SOUND_RATE }) }
    },
    // Phones write down where a film was made.
    tags: {},
    showWarnings: false,
  })
  if (!conversion.isValid || conversion.discardedTracks.some(isMissed)) return undefined
  return async ({ signal, tellProgress }) => {
    signal.throwIfAborted()
    signal.addEventListener('abort', () => void conversion.cancel())
    conversion.onProgress = tellProgress
    await conversion.execute()
    return new Blob([target.buffer!])
  }
}

/** Whether a track is left out that somebody would miss. */
export const isMissed = ({ reason }: DiscardedTrack) => !reason.startsWith('max_track_count')

/** A film that is small already stays as it is, and a long one still fits into a chat. */
async function pictureShape(part: FilmPart) {
  const input = openFilm(part.film)
  const pictures = await picturesOf(input)
  const width = await pictures.getDisplayWidth()
  const height = await pictures.getDisplayHeight()
  const present = (8 * part.film.size) / (await input.computeDuration())
  const sound = await input.getPrimaryAudioTrack()
  const isKept = (await sound?.getCodec()) === 'aac'
  const soundRate = isKept ? (await sound!.computePacketStats(100)).averageBitrate : SOUND_RATE
  const most = mostPictureRate(part, soundRate)
  const bitrate = Math.round(Math.min(BITS_PER_PIXEL * width * height, present, most))
  const quality = new Quality({ bitrate })
  return most < present ? { quality, width: widthFor(most, { width, height }) } : { quality }
}
