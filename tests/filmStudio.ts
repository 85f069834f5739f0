import type { Page } from 'playwright-core'
import { makeFilm, type FilmWish } from '../src/features/media/film/testing/makeFilm'

const MAKER = 'node_modules/mediabunny/dist/bundles/mediabunny.min.mjs'

/** Makes a film in a room of its own, as a file that can be chosen from the gallery. */
export async function makeFilmFile(page: Page, wish: FilmWish) {
  const studio = await page.context().newPage()
  await studio.route('**/studio', (route) =>
    route.fulfill({ contentType: 'text/html', body: '<title>Studio</title>' }),
  )
  await studio.route('**/maker.js', (route) => route.fulfill({ path: MAKER }))
  await studio.goto(new URL('/studio', page.url()).href)
  const film = await studio.evaluate<string>(`(async () => {
    const film = await (${makeFilm})(await import('/maker.js'), ${JSON.stringify(wish)})
    const reader = new FileReader()
    reader.readAsDataURL(new Blob([film]))
    await new Promise((resolve) => (reader.onload = resolve))
    return reader.result
  })()`)
  await studio.close()
  const buffer = Buffer.from(film.slice(film.indexOf(',') + 1), 'base64')
  return { name: 'Film.mp4', mimeType: 'video/mp4', buffer }
}
