import { VideoSampleSink } from 'mediabunny'
import { openFilm, picturesOf } from './openFilm'

/** The first picture of a film. */
export async function coverOf(film: File): Promise<File> {
  const pictures = await picturesOf(openFilm(film))
  const first = await new VideoSampleSink(pictures).getSample(await pictures.getFirstTimestamp())
  if (!first) throw new Error('The film has no first picture.')
  const canvas = new OffscreenCanvas(first.displayWidth, first.displayHeight)
  first.draw(canvas.getContext('2d')!, 0, 0)
  first.close()
  const cover = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.2 })
  const name = film.name.replace(/\.\w+$/, '')
  return new File([cover], `${name}_${Date.now()}.jpg`, { type: cover.type })
}
