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

// Some phones encode H.264 but not AAC.
registerAacEncoder()

/** Bits per pixel and second, enough for the movement in family videos. */
const BITS_PER_PIXEL = 3

/** Resolves to undefined if this phone can't read the video or has no encoder of its own. */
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
    // Sound that is copied must not reach beyond the chosen part.
    copy: { boundaryPolicy: 'shrink' },
    video: {
      codec: 'avc',
      forceTranscode: true,
      ...(await pictureShape(part)),
    },
    // Most phones record AAC, which is copied as it is.
    audio: async (track) => {
      if ((await track.getCodec()) === 'aac') return {}
      return { codec: 'aac', quality: new Quality({ bitrate: SOUND_RATE }) }
    },
    // Drops the metadata, since phones store the location there.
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

/**
 * Whether a track was discarded because it can't be converted, not because one of its kind is enough.
 */
export const isMissed = ({ reason }: DiscardedTrack) => !reason.startsWith('max_track_count')

/**
 * Never raises the bit rate of a small video, and lowers that of a long one until it fits into a chat.
 */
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
