import { reportError } from '@/core/reportError'
import { openFilm, picturesOf } from './openFilm'

/** Describes a video as JSON for its message. All apps read these keys; unknown values are null. */
export async function getMediaInfo(film: Blob): Promise<string> {
  const known = await describe(film).catch((error: unknown) => reportError('getMediaInfo', error))
  return JSON.stringify({
    width: known?.width ?? null,
    height: known?.height ?? null,
    orientation: null,
    duration: known?.duration ?? null,
    filesize: null,
    author: null,
    date: null,
    framerate: null,
    location: null,
    path: null,
    title: '',
    mimetype: known?.mimetype ?? null,
  })
}

/** Width and height as displayed, duration in ms. */
async function describe(film: Blob) {
  const file = openFilm(film)
  const pictures = await picturesOf(file)
  return {
    width: await pictures.getDisplayWidth(),
    height: await pictures.getDisplayHeight(),
    duration: Math.round(1000 * (await file.computeDuration())),
    mimetype: (await file.getFormat()).mimeType,
  }
}
