import type { Page } from 'playwright-core'
import type { LocalCloud } from '../local-cloud/LocalCloud'
import { postRecord } from '../local-cloud/rest/moments/postRecord'
import { seenPosts } from '../local-cloud/rest/moments/seenPosts'
import type { SignedInRequest } from '../local-cloud/rest/Routes'
import type { Measure } from '../scripts/bench'
import { heapOf } from './tools/heapOf'
import { mediansInTurns } from './tools/median'
import { openApp, phone } from './tools/openApp'
import { serveBare } from './tools/serve'
import { signIn } from './tools/signIn'
import { slowFrame } from './tools/slowFrame'

const PICTURES = ['tree', 'lake', 'cake', 'kite', 'frog', 'team']
const ALL = 500
const STORED = 30

/**
 * Measures the family feed with 500 posts, 50 of them videos, and a bare list with the same pictures.
 */
export default async function feed(): Promise<Measure[]> {
  const { cloud, url, browser, close } = await openApp()
  post(cloud)
  const bare = await serveBare('feed-page')
  // Each page has its own window, since a covered page draws no frames.
  const [page, list] = await Promise.all([browser.newPage(phone), browser.newPage(phone)])
  const reader = { cloud, user: cloud.family.adults[0]! } as SignedInRequest
  const posts = seenPosts(reader).map((one) => postRecord(reader, one))
  await list.goto(bare.url)
  await list.evaluate((stored) => window.keepPosts(stored), posts.slice(0, STORED))

  await signIn(page, url, reader.user as (typeof cloud.family.adults)[0])
  await turnTo(page)
  await readTo(page, STORED - 1)
  const measures: Measure[] = [
    {
      name: `turning to ${STORED} stored posts until the first picture is shown in ms`,
      ...(await mediansInTurns(
        9,
        async () => {
          await page.reload()
          return turnTo(page)
        },
        async () => {
          await list.reload()
          await list.waitForTimeout(2000)
          return list.evaluate(() => window.readAndDraw())
        },
      )),
      bar: 1.5,
    },
  ]

  await readTo(page, 19)
  const floor = await heapOf(page)
  await readTo(page, ALL - 1)
  const pictures = posts.map(({ avatar, postitem: [item] }) => ({
    avatar,
    picture: item!.itemthumbnail || item!.itemurl,
  }))
  await list.evaluate((all) => window.showPosts(all), pictures)
  measures.push({
    name: `95th percentile frame while scrolling ${ALL} posts with 50 videos in ms`,
    ...(await mediansInTurns(
      5,
      () => slowFrame(scrollerOf(page)),
      () => slowFrame(list.getByRole('log')),
    )),
    bar: 1.2,
  })
  await scrollerOf(page).evaluate((scroller) => (scroller.scrollTop = 0))
  await page.waitForTimeout(2000)
  const ours = await heapOf(page)
  measures.push({ name: `memory after ${ALL} posts in MB`, ours, floor, bar: 1.3 })
  await Promise.all([close(), bare.close()])
  return measures
}

function post({ family: { moments } }: LocalCloud): void {
  for (let at = 0; at < ALL; at++) {
    const path = `samples/${PICTURES[at % PICTURES.length]}.jpg`
    const isFilm = at % 10 === 9
    moments.add({
      author: 'ben.berg',
      content: `Post ${at}`,
      items: isFilm
        ? [
            {
              type: 'VIDEO',
              path: `samples/${at % 20 === 9 ? 'hop' : 'goal'}.mp4`,
              thumbnail: path,
            },
          ]
        : [{ type: 'IMAGE', path }],
    })
  }
  moments.posts.length = ALL
}

const scrollerOf = (page: Page) => page.locator('ion-content:has(article) .inner-scroll')

/** The time from the tap until the first frame with a loaded picture is drawn, in ms. */
async function turnTo(page: Page): Promise<number> {
  await page.getByRole('button', { name: 'Latest post' }).first().waitFor()
  // Drawing the map keeps the page busy for three seconds.
  await page.waitForTimeout(4000)
  return page.evaluate(async () => {
    const start = performance.now()
    document.querySelector<HTMLElement>('[aria-label^="Latest post"]')!.click()
    const wanted = 'ion-content article [aria-label=Picture] img'
    do await new Promise(requestAnimationFrame)
    while (!document.querySelector<HTMLImageElement>(wanted)?.complete)
    await new Promise((resolve) => setTimeout(resolve))
    return performance.now() - start
  })
}

async function readTo(page: Page, post: number): Promise<void> {
  const row = page.locator(`ion-content [data-index="${post}"]`)
  while (!(await row.count())) {
    await scrollerOf(page).evaluate((scroller) => (scroller.scrollTop += 2000))
    await page.waitForTimeout(50)
  }
}
