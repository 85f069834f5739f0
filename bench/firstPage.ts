import { gzipSync } from 'node:zlib'
import { chromium, type Browser, type Response } from 'playwright-core'
import { LocalCloud } from '../local-cloud/LocalCloud'
import type { Measure } from '../scripts/bench'
import { mediansInTurns } from './tools/median'
import { pointAppAt, serveBuilt } from './tools/serve'

/** React, Ionic and MobX together, in kB. */
const LIBRARIES = 135

const FIRST_PAGE = 'main button'

/** The app's first page against a bare Ionic page with 20 items. */
export default async function firstPage(): Promise<Measure[]> {
  const cloud = await LocalCloud.start()
  pointAppAt(cloud)
  const app = await serveBuilt('.', 'dist')
  const bare = await serveBuilt('bench/bare-page', '../../dist-bare')
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM_PATH })
  const { ours, floor } = await mediansInTurns(
    15,
    () => timeToPaint(browser, app.url, FIRST_PAGE),
    () => timeToPaint(browser, bare.url, 'ion-item:nth-child(20)'),
  )
  const scripts = await firstJavaScript(browser, app.url)
  await Promise.all([browser.close(), app.close(), bare.close(), cloud.stop()])
  return [
    { name: 'first page in ms', ours, floor, bar: 1.5 },
    { name: 'first JavaScript in kB', ours: scripts, floor: LIBRARIES, bar: 1.35 },
  ]
}

/** From the request until the frame after the element is there, in a browser that knows nothing. */
async function timeToPaint(browser: Browser, url: string, selector: string): Promise<number> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const page = await context.newPage()
  await page.goto(url, { waitUntil: 'commit' })
  await page.locator(selector).first().waitFor()
  const time = await page.evaluate(
    () =>
      new Promise<number>((resolve) =>
        requestAnimationFrame(() => setTimeout(() => resolve(performance.now()))),
      ),
  )
  await context.close()
  return time
}

/** What is loaded until the first page shows, packed as a server would send it. */
async function firstJavaScript(browser: Browser, url: string): Promise<number> {
  const page = await browser.newPage()
  const responses: Response[] = []
  page.on('response', (response) => void responses.push(response))
  await page.goto(url)
  await page.locator(FIRST_PAGE).first().waitFor()
  const scripts = responses.filter((response) => response.request().resourceType() === 'script')
  const packed = await Promise.all(
    scripts.map(async (script) => gzipSync(await script.body()).length),
  )
  await page.close()
  return packed.reduce((sum, size) => sum + size, 0) / 1000
}
