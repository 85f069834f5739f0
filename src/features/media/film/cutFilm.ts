import { reportError } from '@/core/reportError'
import { prepareWithPhone } from './cutWithPhone'
import type { Cutting, FilmPart } from './FilmPart'

/** Can be called once. To try again, prepare a new cut. */
export type CutFilm = (cutting: Cutting) => Promise<File>

/**
 * Prepares to cut a part into a video of its own: MP4 with H.264 and AAC, upright, playable while it
 * loads. Uses the phone's fast encoder, or FFmpeg for what that can't do. Finding out which takes a
 * moment, so this is called before the cut is needed.
 */
export function prepareCut(part: FilmPart): CutFilm {
  const preparing = prepareWithPhone(part).catch((error: unknown) => reportError('cutFilm', error))
  return async (cutting) => {
    const cut = await preparing
    const quick = await cut?.(cutting).catch((error: unknown) => {
      cutting.signal.throwIfAborted()
      reportError('cutFilm', error)
    })
    const film = quick ?? (await cutWithoutPhone(part, cutting))
    const name = part.film.name.replace(/\.\w+$/, '')
    return new File([film], `${name}_${Date.now()}.mp4`, { type: 'video/mp4' })
  }
}

async function cutWithoutPhone(part: FilmPart, cutting: Cutting): Promise<Blob> {
  const { cutWithFfmpeg } = await import('./cutWithFfmpeg')
  cutting.signal.throwIfAborted()
  return cutWithFfmpeg(part, cutting)
}
