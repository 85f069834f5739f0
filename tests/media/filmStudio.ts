import type { Page } from 'playwright-core'
import { makeFilm, type FilmWish } from '../../src/features/media/film/testing/makeFilm'

const MAKER = 'node_modules/mediabunny/dist/bundles/mediabunny.min.mjs'
const SOUND_MAKER =
  'node_modules/@mediabunny/aac-encoder/dist/bundles/mediabunny-aac-encoder.min.mjs'
const ROOM = `<!doctype html><script type="importmap">
  { "imports": { "mediabunny": "/maker.js" } }
</script>`

/** Makes a video in a separate page. Returns it as a file to choose from the gallery. */
export async function makeFilmFile(page: Page, wish: FilmWish) {
  const studio = await page.context().newPage()
  await studio.route('**/studio', (route) =>
    route.fulfill({ contentType: 'text/html', body: ROOM }),
  )
  await studio.route('**/maker.js', (route) => route.fulfill({ path: MAKER }))
  await studio.route('**/sound.js', (route) => route.fulfill({ path: SOUND_MAKER }))
  await studio.goto(new URL('/studio', page.url()).href)
  const film = await studio.evaluate<string>(`(async () => {
    ;(await import('/sound.js')).registerAacEncoder()
    const film = await (${makeFilm.toString()})(await import('/maker.js'), ${JSON.stringify(wish)})
    const reader = new FileReader()
    reader.readAsDataURL(new Blob([film]))
    await new Promise((resolve) => (reader.onload = resolve))
    return reader.result
  })()`)
  await studio.close()
  const buffer = Buffer.from(film.slice(film.indexOf(',') + 1), 'base64')
  return { name: 'Film.mp4', mimeType: 'video/mp4', buffer }
}
