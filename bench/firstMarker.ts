import type { Browser, Page } from 'playwright-core'
import type { LocalCloud } from '../local-cloud/LocalCloud'
import type { Adult } from '../local-cloud/family/people/Adult'
import type { Measure } from '../scripts/bench'
import { mediansInTurns } from './tools/median'
import { openApp, phone } from './tools/openApp'

/** ms that a server typically takes to respond to a phone on a mobile network. */
const ANSWER_AFTER = 200

/**
 * The time from the tap on "Log in" until a child is shown on the map, compared with the requests
 * alone.
 */
export default async function firstMarker(): Promise<Measure[]> {
  const { cloud, url, browser, close } = await openApp({ hasMaps: true })
  cloud.faults.add({ on: 'rest', do: 'delay', milliseconds: ANSWER_AFTER })
  const [anna] = cloud.family.adults
  const { ours, floor } = await mediansInTurns(
    9,
    () => inNewApp(browser, url, (page) => signIn(page, anna!)),
    () => inNewApp(browser, url, (page) => askPlainly(page, cloud)),
  )
  await close()
  return [{ name: 'sign-in to first marker in ms', ours, floor, bar: 1.4 }]
}

async function inNewApp(
  browser: Browser,
  url: string,
  measure: (page: Page) => Promise<number>,
): Promise<number> {
  const context = await browser.newContext(phone)
  const page = await context.newPage()
  await page.goto(url)
  const time = await measure(page)
  await context.close()
  return time
}

async function signIn(page: Page, { country, phoneNumber, password }: Adult): Promise<number> {
  const button = (name: string) => page.getByRole('button', { name }).last()
  await button("Let's get started").click()
  await button('Log in').click()
  const guidelines = page.locator('ion-modal.show-modal')
  await guidelines.getByRole('button').scrollIntoViewIfNeeded()
  const consent = guidelines.getByRole('radio')
  while (!(await consent.isChecked())) await consent.click()
  await guidelines.getByRole('button').click()
  await button(country).waitFor()
  await page.getByPlaceholder('Mobile').fill(phoneNumber.slice(2))
  await page.getByPlaceholder('Password').fill(password)
  // A user doesn't tap right after typing the last letter.
  await page.waitForTimeout(1000)
  return page.evaluate(async () => {
    const start = performance.now()
    const logIn = [...document.querySelectorAll('button')].filter(
      ({ textContent }) => textContent === 'Log in',
    )
    logIn.at(-1)!.click()
    while (!document.querySelector('button.map-marker')) await new Promise(requestAnimationFrame)
    return performance.now() - start
  })
}

/** Sends only the requests of the app for signing in and for the list of children. */
function askPlainly(page: Page, { url, journal }: LocalCloud): Promise<number> {
  const login = journal.requestsTo('/api/user/login')[0]!
  return page.evaluate(
    async ({ server, body }) => {
      const headers = { 'content-type': 'application/json' }
      const start = performance.now()
      const signedIn = await fetch(`${server}/api/user/login`, { method: 'POST', headers, body })
      const { token } = ((await signedIn.json()) as { data: { token: string } }).data
      const query = `pageNum=1&pageSize=10&userToken=${token}`
      const children = await fetch(`${server}/api/user/child?${query}`, {
        headers: { authorization: token },
      })
      await children.json()
      return performance.now() - start
    },
    { server: url, body: JSON.stringify(login.body) },
  )
}
