import { reportError } from '@/core/reportError'
import { prepareWithPhone } from './cutWithPhone'
import type { Cutting, FilmPart } from './FilmPart'

/** Cuts once; for another try it is prepared anew. */
export type CutFilm = (cutting: Cutting) => Promise<File>

/**
 * What it takes to make a film of its own from a part of one: MP4 with H.264 and AAC, upright,
 * playable while it loads. The phone's encoder is quick; what it can't do, the slow one in the app
 * can. To find that out takes a moment, which nobody needs to wait for later.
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
