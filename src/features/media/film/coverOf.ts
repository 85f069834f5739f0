import { VideoSampleSink } from 'mediabunny'
import { openFilm, picturesOf } from './openFilm'

/** What a film shows at a time, in seconds. */
export async function coverOf(film: File, time = 0): Promise<File> {
  const pictures = await picturesOf(openFilm(film))
  // Not every film begins at once.
  const first = await pictures.getFirstTimestamp()
  const picture = await new VideoSampleSink(pictures).getSample(Math.max(time, first))
  if (!picture) throw new Error('The film has no picture here.')
  const canvas = new OffscreenCanvas(picture.displayWidth, picture.displayHeight)
  picture.draw(canvas.getContext('2d')!, 0, 0)
  picture.close()
  const cover = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.2 })
  const name = film.name.replace(/\.\w+$/, '')
  return new File([cover], `${name}_${Date.now()}.jpg`, { type: cover.type })
}
