import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { chromium, type Browser } from 'playwright-core'
import { LocalCloud } from '../local-cloud/LocalCloud'
import type { Measure } from '../scripts/bench'
import { mediansInTurns } from './tools/median'
import { pointAppAt, serveBuilt } from './tools/serve'

/** React, Ionic and MobX together, in kB. */
const LIBRARIES = 135

/** The app's first page against a bare Ionic page with 20 items. */
export default async function firstPage(): Promise<Measure[]> {
  const cloud = await LocalCloud.start()
  pointAppAt(cloud)
  const app = await serveBuilt('.', 'dist')
  const bare = await serveBuilt('bench/bare-page', '../../dist-bare')
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM_PATH })
  const { ours, floor } = await mediansInTurns(
    15,
    () => timeToPaint(browser, app.url, 'main button'),
    () => timeToPaint(browser, bare.url, 'ion-item:nth-child(20)'),
  )
  await Promise.all([browser.close(), app.close(), bare.close(), cloud.stop()])
  return [
    { name: 'first page in ms', ours, floor, bar: 1.5 },
    { name: 'first JavaScript in kB', ours: firstJavaScript(), floor: LIBRARIES, bar: 1.5 },
  ]
}

/** From the request until the frame after the element is there, in a browser that knows nothing. */
async function timeToPaint(browser: Browser, url: string, selector: string): Promise<number> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const page = await context.newPage()
  await page.goto(url, { waitUntil: 'commit' })
  const painted = await page.waitForFunction(
    async (wanted: string) => {
      if (!document.querySelector(wanted)?.getBoundingClientRect().height) return false
      return new Promise<number>((resolve) =>
        requestAnimationFrame(() => setTimeout(() => resolve(performance.now()))),
      )
    },
    selector,
    { polling: 'raf' },
  )
  const time = await painted.jsonValue()
  await context.close()
  return time as number
}

function firstJavaScript(): number {
  const page = readFileSync('dist/index.html', 'utf8')
  const files = [...page.matchAll(/(?:src|href)="\/(assets\/[^"]+\.js)"/g)].map(
    (found) => found[1]!,
  )
  return files.reduce((sum, file) => sum + gzipSync(readFileSync(`dist/${file}`)).length, 0) / 1000
}
