import { gzipSync } from 'node:zlib'
import type { Browser, Page } from 'playwright-core'
import type { Measure } from '../scripts/bench'
import { mediansInTurns } from './tools/median'
import { openApp, phone } from './tools/openApp'
import { serveBare } from './tools/serve'

declare global {
  interface Window {
    paintedAt?: number
  }
}

/** kB of React, Ionic and MobX together. */
const LIBRARIES = 135

const FIRST_PAGE = 'ion-content button'

/** Compares the app's first page with a bare Ionic page with 20 items. */
export default async function firstPage(): Promise<Measure[]> {
  const { url, browser, close } = await openApp()
  const bare = await serveBare('bare-page')
  const { ours, floor } = await mediansInTurns(
    15,
    () => timeToPaint(browser, url, FIRST_PAGE),
    () => timeToPaint(browser, bare.url, 'ion-item:nth-child(20)'),
  )
  const scripts = await firstJavaScript(browser, url)
  await Promise.all([close(), bare.close()])
  return [
    { name: 'first page in ms', ours, floor, bar: 1.3 },
    { name: 'first JavaScript in kB', ours: scripts, floor: LIBRARIES, bar: 1.3 },
  ]
}

/** The time from the request until the frame after the element is shown, without a cache, in ms. */
async function timeToPaint(browser: Browser, url: string, selector: string): Promise<number> {
  const context = await browser.newContext(phone)
  const time = await paintTime(await context.newPage(), url, selector)
  await context.close()
  return time
}

/**
 * Looks for the element inside the page in every frame, since Playwright looks only a few times a
 * second.
 */
async function paintTime(page: Page, url: string, selector: string): Promise<number> {
  await page.addInitScript(async (wanted) => {
    while (!document.querySelector(wanted)?.checkVisibility({ opacityProperty: true }))
      await new Promise(requestAnimationFrame)
    await new Promise((resolve) => setTimeout(resolve))
    window.paintedAt = performance.now()
  }, selector)
  await page.goto(url, { waitUntil: 'commit' })
  return (await page.waitForFunction(() => window.paintedAt)).jsonValue() as Promise<number>
}

/**
 * The size of the scripts that are loaded until the first page is shown, compressed as a server would
 * send them, in kB.
 */
async function firstJavaScript(browser: Browser, url: string): Promise<number> {
  const page = await browser.newPage()
  const time = await paintTime(page, url, FIRST_PAGE)
  const files = await page.evaluate(() =>
    performance.getEntriesByType('resource').map(({ name, startTime }) => ({ name, startTime })),
  )
  await page.close()
  const scripts = files.filter(({ name, startTime }) => startTime < time && name.endsWith('.js'))
  const packed = await Promise.all(
    scripts.map(async ({ name }) => gzipSync(await (await fetch(name)).arrayBuffer()).length),
  )
  return packed.reduce((sum, size) => sum + size, 0) / 1000
}
