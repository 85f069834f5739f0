import * as mediabunny from 'mediabunny'
import { expect, test, vi } from 'vitest'
import { makeFilm } from '../film/testing/makeFilm'
import { firstFrames } from './FirstFrames'

test('the first frame is read even if the browser doesn’t have it at once', async () => {
  const film = await makeFilm(mediabunny, { seconds: 1 })
  // As if the browser had no frame yet.
  vi.spyOn(window, 'createImageBitmap').mockRejectedValueOnce(new DOMException())
  const frame = await new Promise<ImageBitmap>((resolve) =>
    firstFrames.follow('film', new Blob([film], { type: 'video/mp4' }), resolve),
  )
  expect(frame.width).toBeGreaterThan(1)
})
