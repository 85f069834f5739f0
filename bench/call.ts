import type { Page } from 'playwright-core'
import type { Measure } from '../scripts/bench'
import { mediansInTurns } from './tools/median'
import { openApp, phone } from './tools/openApp'
import { serveBare } from './tools/serve'
import { signIn } from './tools/signIn'

/**
 * The time from accepting a video call until the caller sees the other person, compared with a bare
 * page.
 */
export default async function call(): Promise<Measure[]> {
  const { cloud, url, browser, close } = await openApp({ hasCamera: true })
  cloud.calls.ringFor = 1000
  const bare = await serveBare('call-page')
  const [anna, ben] = cloud.family.adults
  const context = await browser.newContext({ ...phone, permissions: ['camera', 'microphone'] })
  await context.addInitScript(timeFirstPictures)
  const app = await context.newPage()
  await signIn(app, url, anna!)
  await app.getByRole('tab', { name: 'Chat' }).click()
  await app.getByRole('button', { name: 'Ben Berg' }).first().click()
  const page = await context.newPage()
  await page.goto(`${bare.url}?port=${cloud.port}`)

  const { ours, floor } = await mediansInTurns(
    9,
    () => callFromApp(app),
    async () => {
      const channel = `Phone_${crypto.randomUUID()}`
      await page.bringToFront()
      await page.evaluate((name) => (window as unknown as Bare).call(name), channel)
      cloud.calls.begin({ caller: anna!, receiver: ben!, channel, isVideo: true })
      const time = await firstPicture(page)
      await page.evaluate(() => (window as unknown as Bare).hangUp())
      return time
    },
  )
  await Promise.all([close(), bare.close()])
  return [{ name: 'from the answer to its first picture in ms', ours, floor, bar: 1.3 }]
}

interface Bare {
  call(channel: string): Promise<void>
  hangUp(): void
}

async function callFromApp(app: Page): Promise<number> {
  await app.bringToFront()
  await app.getByRole('button', { name: 'Video call' }).click()
  const time = await firstPicture(app)
  await app.getByRole('button', { name: 'End call' }).click()
  await app.getByRole('button', { name: 'End call' }).waitFor({ state: 'detached' })
  return time
}

declare global {
  /** For each accepted call, the ms until its first picture. */
  var times: number[]
}

const firstPicture = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    while (times.length === 0) await new Promise(requestAnimationFrame)
    return times.shift()!
  })

/**
 * Runs in both pages, so it can't use anything from this file. Functions inside can't have names
 * either, since tsx would then add a helper that the pages lack. The first of the two videos shows the
 * other person.
 */
function timeFirstPictures(): void {
  globalThis.times = []
  const films = document.getElementsByTagName('video')
  globalThis.WebSocket = class extends WebSocket {
    constructor(...address: ConstructorParameters<typeof WebSocket>) {
      super(...address)
      this.addEventListener('message', async ({ data }) => {
        if (!String(data).startsWith('{"kind":"joined"')) return
        const answeredAt = performance.now()
        while (films.length < 2) await new Promise(requestAnimationFrame)
        films[0]!.requestVideoFrameCallback((now) => times.push(now - answeredAt))
      })
    }
  }
}
