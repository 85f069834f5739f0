import type { Page } from 'playwright-core'
import type { LocalCloud } from '../local-cloud/LocalCloud'
import type { Measure } from '../scripts/bench'
import { mediansInTurns } from './tools/median'
import { openApp, phone } from './tools/openApp'
import { scriptTime } from './tools/scriptTime'
import { serveBare } from './tools/serve'
import { signIn } from './tools/signIn'

const POINTS = 288
const MIA = '860000000000011'

/**
 * Measures the map of a child's day with a point every five minutes: switching to another day, and
 * panning.
 */
export default async function dayOnMap(): Promise<Measure[]> {
  const { cloud, url: app, browser, close } = await openApp({ hasMaps: true })
  fillDays(cloud)
  const site = await serveBare('map-page')
  const page = await browser.newPage(phone)
  const [anna] = cloud.family.adults
  await signIn(page, app, anna!)
  await page.getByRole('tab', { name: 'Settings' }).click()
  for (const name of [/^Mia/, 'History', 'Earlier'])
    await page.getByRole('button', { name }).last().click()
  await page.locator('.map-marker [data-drawing=map-end]').waitFor()
  const bare = await browser.newPage(phone)
  await bare.goto(`${site.url}?style=${cloud.url}/town/style.json`)
  // Both maps are still loading their streets.
  await page.waitForTimeout(10_000)

  const call = cloud.journal.requestsTo('/api/device/acclochistory').at(-1)
  const url = `${cloud.url}${String(call?.path)}?${new URLSearchParams(call?.query as Record<string, string>)}`
  const arrows = ['Earlier', 'Later'] as const
  let turn = 0
  const switching = await mediansInTurns(
    16,
    async () => {
      // Wait until the map has stopped moving to the day shown before, since the bare map isn't moving
      // either.
      await page.waitForTimeout(600)
      return switchDay(page, arrows[turn++ % 2]!)
    },
    () =>
      bare.evaluate(([from, token]) => window.showWay(from, token), [url, anna!.token] as const),
  )
  await bare.close()

  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Performance.enable')
  const scriptPerFrame = async (arrow: (typeof arrows)[number]) => {
    await page.getByRole('button', { name: arrow }).click()
    await page.waitForTimeout(1000)
    const before = await scriptTime(devtools)
    const frames = await pan(page)
    return ((await scriptTime(devtools)) - before) / frames
  }
  // The last day has no points on the map.
  await page.getByRole('button', { name: 'Later' }).click()
  const panning = await mediansInTurns(
    5,
    () => scriptPerFrame('Earlier'),
    () => scriptPerFrame('Later'),
  )
  await Promise.all([close(), site.close()])
  return [
    { name: `going to another day of ${POINTS} points in ms`, ...switching, bar: 2 },
    { name: 'script per frame of its moving map in ms', ...panning, bar: 1.5 },
  ]
}

/** Fills two days with points, also if one has only 23 hours. Today has one without a position. */
function fillDays({ family }: LocalCloud): void {
  const days = [2, 1].flatMap((daysAgo) => {
    const midnight = new Date().setHours(-24 * daysAgo, 0, 0, 0) / 1000
    return Array.from({ length: POINTS }, (_, index) => ({
      latitude: 1.3405 + Math.sin(index / 20) / 200,
      longitude: 103.799 + Math.cos(index / 33) / 400,
      address: '12 Linden Avenue, Parkside, Larkmere',
      time: midnight + index * 240,
      battery: 80,
      steps: index,
    }))
  })
  const now = { ...days[0]!, latitude: 0, longitude: 0, time: Math.round(Date.now() / 1000) }
  family.sightings.set(MIA, [...days, now])
  family.smartPlaces = []
}

/** The time from the tap on an arrow until the frame that shows the whole day, in ms. */
function switchDay(page: Page, arrow: string): Promise<number> {
  return page.evaluate(
    async ([label, count]) => {
      const button = document.querySelector<HTMLElement>(`[aria-label=${label}]`)!
      await new Promise(requestAnimationFrame)
      const start = performance.now()
      button.click()
      while (document.querySelectorAll('.map-marker [data-drawing^=map-]').length !== count)
        await new Promise((resolve) => setTimeout(resolve))
      await new Promise(requestAnimationFrame)
      await new Promise((resolve) => setTimeout(resolve))
      return performance.now() - start
    },
    [arrow, POINTS] as const,
  )
}

/** Drags the map in circles for three seconds, and resolves to the number of frames. */
function pan(page: Page): Promise<number> {
  return page.evaluate(async () => {
    const ground = [...document.querySelectorAll('.maplibregl-canvas')].at(-1)!
    const end = performance.now() + 3000
    let frames = 0
    for (let type = 'mousedown'; type !== ''; frames++) {
      const [clientX, clientY] = [Math.cos(frames / 10), Math.sin(frames / 10)].map(
        (way) => 200 + 60 * way,
      )
      const buttons = type === 'mouseup' ? 0 : 1
      ground.dispatchEvent(new MouseEvent(type, { bubbles: true, buttons, clientX, clientY }))
      await new Promise(requestAnimationFrame)
      type = type === 'mouseup' ? '' : performance.now() < end ? 'mousemove' : 'mouseup'
    }
    return frames
  })
}
