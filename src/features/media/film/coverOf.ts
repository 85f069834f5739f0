import { VideoSampleSink } from 'mediabunny'
import { openFilm, picturesOf } from './openFilm'

/** The frame at `time` (in seconds), as a small JPEG. */
export async function coverOf(film: File, time = 0): Promise<File> {
  const pictures = await picturesOf(openFilm(film))
  // The first frame of some videos is later than 0.
  const first = await pictures.getFirstTimestamp()
  const picture = await new VideoSampleSink(pictures).getSample(Math.max(time, first))
  if (!picture) throw new Error('The video has no frame at this time.')
  const canvas = new OffscreenCanvas(picture.displayWidth, picture.displayHeight)
  picture.draw(canvas.getContext('2d')!, 0, 0)
  picture.close()
  const cover = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.2 })
  const name = film.name.replace(/\.\w+$/, '')
  return new File([cover], `${name}_${Date.now()}.jpg`, { type: cover.type })
}
