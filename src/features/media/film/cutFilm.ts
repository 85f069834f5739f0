import { reportError } from '@/core/reportError'
import { cutWithPhone } from './cutWithPhone'
import type { Cutting, FilmPart } from './FilmPart'

/**
 * Makes a film of its own from a part of one: MP4 with H.264 and AAC, upright, playable while it
 * loads. The phone's encoder is quick; what it can't do, the slow one in the app can.
 */
export async function cutFilm(part: FilmPart, cutting: Cutting): Promise<File> {
  const quick = await cutWithPhone(part, cutting).catch((error: unknown) => {
    cutting.signal.throwIfAborted()
    reportError('cutFilm', error)
  })
  const film = quick ?? (await cutWithoutPhone(part, cutting))
  const name = part.film.name.replace(/\.\w+$/, '')
  return new File([film], `${name}_${Date.now()}.mp4`, { type: 'video/mp4' })
}

async function cutWithoutPhone(part: FilmPart, cutting: Cutting): Promise<Blob> {
  const { cutWithFfmpeg } = await import('./cutWithFfmpeg')
  cutting.signal.throwIfAborted()
  return cutWithFfmpeg(part, cutting)
}
