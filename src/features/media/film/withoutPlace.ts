import { BufferTarget, Conversion, Mp4OutputFormat, Output } from 'mediabunny'
import { prepareCut } from './cutFilm'
import { isMissed } from './cutWithPhone'
import { openFilm } from './openFilm'

/** The same video without the location, which phones store in the file. */
export async function withoutPlace(film: File): Promise<File> {
  const target = new BufferTarget()
  const copying = await Conversion.init({
    input: openFilm(film),
    output: new Output({ format: new Mp4OutputFormat({ fastStart: 'in-memory' }), target }),
    // Some phones also store the location in a separate track.
    tracks: 'primary',
    tags: {},
    showWarnings: false,
  })
  // Re-encodes what can't be copied into an MP4 file.
  if (!copying.isValid || copying.discardedTracks.some(isMissed)) return encodeAnew(film)
  await copying.execute()
  return new File([target.buffer!], film.name.replace(/\.\w+$/, '.mp4'), { type: 'video/mp4' })
}

async function encodeAnew(film: File): Promise<File> {
  const end = await openFilm(film).computeDuration()
  const { signal } = new AbortController()
  return prepareCut({ film, start: 0, end })({ signal, tellProgress: () => {} })
}
