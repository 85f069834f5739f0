import type { Page } from 'playwright-core'
import type { LocalCloud } from '../local-cloud/LocalCloud'
import { messagesPath } from '../local-cloud/paths'
import type { Measure } from '../scripts/bench'
import { mediansInTurns } from './tools/median'
import { openApp, phone } from './tools/openApp'
import { serveBare } from './tools/serve'
import { signIn } from './tools/signIn'
import { slowFrame } from './tools/slowFrame'

const PICTURES = ['tree', 'lake', 'cake', 'kite']
const FILMS = ['hop', 'goal']
const ALL = 250

/** Compares scrolling a chat with 200 pictures and 50 videos to the same list with grey boxes. */
export default async function media(): Promise<Measure[]> {
  const { cloud, url, browser, close } = await openApp()
  share(cloud)
  const bare = await serveBare('media-page')
  const page = await browser.newPage(phone)
  const boxes = await browser.newPage(phone)
  await signIn(page, url, cloud.family.adults[0]!)
  await page.getByRole('tab', { name: 'Chat' }).click()
  await page.getByRole('button', { name: 'Leo' }).first().click()
  await loadAll(page)
  await boxes.goto(bare.url)

  const measures = [
    {
      name: '95th percentile frame while scrolling 200 pictures and 50 videos in ms',
      ...(await mediansInTurns(
        3,
        () => slowFrame(page.getByRole('log')),
        () => slowFrame(boxes.getByRole('log')),
      )),
      bar: 1.3,
    },
  ]
  await Promise.all([close(), bare.close()])
  return measures
}

/** Each address is different, so that nothing is cached before it is shown. */
function share({ documents, files, url }: LocalCloud): void {
  const [anna, leo] = ['+15550001', 'leo.berg']
  const room = `${anna}-${leo}`
  const now = Date.now()
  for (let at = 0; at < ALL; at++) {
    const isFilm = at % 5 === 4
    const name = isFilm ? `${FILMS[at % 2]}.mp4` : `${PICTURES[at % 5]}.jpg`
    const address = `${files.downloadAddress(`samples/${name}`, new URL(url).host)}&at=${at}`
    const content = Buffer.from(address).toString('base64')
    const timestamp = now - (ALL - at) * 60_000
    const [from, to] = at % 3 ? [anna, leo] : [leo, anna]
    const message = { from, to, timestamp, type: isFilm ? 2 : 1, content }
    documents.set([...messagesPath(room), String(timestamp)], message)
  }
}

/** Scrolls until all messages are loaded: older ones load near the start of the list. */
async function loadAll(page: Page): Promise<void> {
  const list = page.getByRole('log')
  const newest = list.locator('[data-index]').last()
  const scrollTo = (top: number) => list.evaluate((scroller, to) => (scroller.scrollTop = to), top)
  do {
    await scrollTo(0)
    await page.waitForTimeout(200)
    await scrollTo(1e7)
    await page.waitForTimeout(200)
  } while ((await newest.getAttribute('data-index')) !== String(ALL - 1))
}
