import type { Page } from 'playwright-core'
import type { Measure } from '../scripts/bench'
import { makeFilmFile } from '../tests/media/filmStudio'
import { mediansInTurns } from './tools/median'
import { openApp, phone } from './tools/openApp'
import { serveBare } from './tools/serve'
import { signIn } from './tools/signIn'

const SECONDS = 10

/** The time to cut a part out of a video, from the tap on "Done" until the new video is ready. */
export default async function film(): Promise<Measure[]> {
  const { cloud, url, browser, close } = await openApp({ hasCamera: true })
  const site = await serveBare('film-page')
  const context = await browser.newContext({ ...phone, permissions: ['camera', 'microphone'] })
  const page = await context.newPage()
  await signIn(page, url, cloud.family.adults[0]!)
  await page.getByRole('tab', { name: 'Chat' }).click()
  await page.getByRole('button', { name: 'Ben' }).first().click()
  const bare = await context.newPage()
  await bare.goto(site.url)
  const source = await makeFilmFile(bare, {
    seconds: 2 * SECONDS,
    width: 1280,
    height: 720,
    frameRate: 30,
    sound: 'aac',
  })
  await bare.locator('input').setInputFiles(source)

  const cutting = await mediansInTurns(
    9,
    () => cut(page, source),
    () => bare.evaluate((seconds) => window.cut(seconds), SECONDS),
  )
  await Promise.all([close(), site.close()])
  return [{ name: `cutting ${SECONDS} seconds out of a 720p video in ms`, ...cutting, bar: 1.3 }]
}

async function cut(page: Page, source: Awaited<ReturnType<typeof makeFilmFile>>): Promise<number> {
  await page.bringToFront()
  await page.getByRole('button', { name: 'Camera' }).click()
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Choose from gallery' }).click()
  await (await choosing).setFiles(source)
  const end = page.getByRole('slider', { name: 'End of the video' })
  for (let second = 0; second < SECONDS; second++) await end.press('ArrowLeft')
  // The page is still drawing the video's frames, and the last video is being sent.
  await page.waitForTimeout(3000)
  return page.evaluate(async () => {
    const start = performance.now()
    // The page closes when the video is ready. Ionic's events don't bubble.
    const closing = new Promise((resolve) => {
      document.addEventListener('ionViewWillLeave', resolve, { capture: true, once: true })
    })
    document.querySelector<HTMLElement>('[aria-label=Done]')!.click()
    await closing
    return performance.now() - start
  })
}
