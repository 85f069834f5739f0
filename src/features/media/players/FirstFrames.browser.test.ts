import * as mediabunny from 'mediabunny'
import { expect, test, vi } from 'vitest'
import { makeFilm } from '../film/testing/makeFilm'
import { firstFrames } from './FirstFrames'

test('a film is shown by its first picture before it plays', async () => {
  const film = await makeFilm(mediabunny, { seconds: 1 })
  // As when the browser has no picture yet.
  vi.spyOn(window, 'createImageBitmap').mockRejectedValueOnce(new DOMException())
  const frame = await new Promise<ImageBitmap>((resolve) =>
    firstFrames.follow('film', new Blob([film], { type: 'video/mp4' }), resolve),
  )
  expect(frame.width).toBeGreaterThan(1)
})
