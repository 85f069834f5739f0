import { readFileSync } from 'node:fs'
import { chromium, type Browser, type BrowserContext, type Page } from 'playwright-core'
import { inject, onTestFinished } from 'vitest'
import type { Adult } from '../local-cloud/family/Adult'
import type { Line } from '../local-cloud/Line'
import type { LocalCloud } from '../local-cloud/LocalCloud'
import { adultRecord } from '../local-cloud/rest/account/signIn'
import { typedNumber } from '../local-cloud/sampleSignIns'

/** The app's settings for a local cloud at this host. */
export function environmentAt(host: string): string {
  return readFileSync('.env.example', 'utf8')
    .replaceAll('127.0.0.1:8400', host)
    .replace(/^MAP_STYLE_URL=.*$/m, `MAP_STYLE_URL=${emptyMap}`)
}

/** Markers need a map, but no streets, which cost a machine without a graphics card too much. */
const emptyMap = 'data:application/json,{"version":8,"sources":{},"layers":[]}'

let browser: Promise<Browser> | undefined

function openBrowser(): Promise<Browser> {
  browser ??= chromium.launch({
    executablePath: process.env.CHROMIUM_PATH ?? '/usr/bin/chromium',
    args: [
      '--use-angle=swiftshader',
      '--enable-unsafe-swiftshader',
      '--disable-background-networking',
      // A camera that shows a clock and a microphone that beeps, allowed without a question.
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
    ],
  })
  return browser
}

/** One person's phone: a browser of its own, on a line of its own to the local cloud. */
export class Phone {
  /** What the app wrote to the console, and the errors that nobody caught. */
  readonly log: string[] = []

  private constructor(
    private readonly context: BrowserContext,
    readonly line: Line,
    private tab: Page,
  ) {}

  /** A phone that has just got the app; with `owner`, one on which that person is signed in. */
  static async open(
    cloud: LocalCloud,
    { locale = 'en-US', owner }: { locale?: string; owner?: Adult } = {},
  ): Promise<Phone> {
    const line = await cloud.line()
    const context = await (
      await openBrowser()
    ).newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, locale })
    onTestFinished(() => context.close())
    const environment = environmentAt(new URL(line.url).host)
    await context.route('**/.env', (route) => route.fulfill({ body: environment }))
    if (owner)
      await context.addInitScript(keepSignIn, { token: owner.token, user: adultRecord(owner) })
    const phone = new Phone(context, line, await context.newPage())
    await phone.start()
    return phone
  }

  get page(): Page {
    return this.tab
  }

  /** Ends the app at once and opens it again, with what the phone has stored. */
  async restart(): Promise<void> {
    await this.tab.close()
    this.tab = await this.context.newPage()
    await this.start()
  }

  async tap(name: string | RegExp): Promise<void> {
    await this.page.getByRole('button', { name }).last().click()
  }

  /** The texts of the notifications that stand on the phone now. */
  notifications(): Promise<string[]> {
    return this.page.evaluate(async () => {
      const workers = await navigator.serviceWorker.getRegistrations()
      const shown = await Promise.all(workers.map((worker) => worker.getNotifications()))
      return shown
        .flat()
        .map(({ title, body }) => `${title}: ${body}`)
        .toSorted()
    })
  }

  async signIn(owner: Adult): Promise<void> {
    await this.sendSignIn(owner.country, typedNumber(owner), owner.password)
    await this.page.getByRole('tab', { name: 'Home' }).waitFor()
  }

  /** From the first page or the sign-in page, up to the button that sends it all. */
  async sendSignIn(country: string, number: string, password: string): Promise<void> {
    const start = this.page.getByRole('button', { name: "Let's get started" })
    const logIn = this.page.getByRole('button', { name: 'Log in' })
    await start.or(logIn).waitFor()
    if (await start.isVisible()) await start.click()
    await logIn.click()
    await this.agreeToGuidelines()
    await this.chooseCountry(country)
    await this.page.getByPlaceholder('Mobile').fill(number)
    await this.page.getByPlaceholder('Password').fill(password)
    await this.tap('Log in')
  }

  async signOut(): Promise<void> {
    await this.page.getByRole('tab', { name: 'Settings' }).click()
    await this.tap('My account')
    await this.tap('Log out')
  }

  /** Nobody can agree who hasn't scrolled to their end. */
  private async agreeToGuidelines(): Promise<void> {
    const guidelines = this.page.locator('ion-modal.show-modal').last()
    const consent = guidelines.getByRole('radio')
    await guidelines.getByRole('button').scrollIntoViewIfNeeded()
    while (!(await consent.isChecked())) await consent.click()
    await guidelines.getByRole('button').click()
  }

  private async chooseCountry(country: string): Promise<void> {
    const chooser = this.page
      .getByRole('button', { name: /country|United States|Singapore/ })
      .last()
    // The phone may have guessed it.
    if ((await chooser.textContent()) === country) return
    await chooser.click()
    await this.page.getByPlaceholder('Search').last().fill(country)
    await this.tap(country)
  }

  private async start(): Promise<void> {
    this.tab.on('console', (message) => this.log.push(message.text()))
    this.tab.on('pageerror', (error) => this.log.push(String(error)))
    await this.tab.goto(inject('appUrl'))
  }
}

/** Runs in the page: what a sign-in stores, once for each phone. */
export function keepSignIn({ token, user }: { token: string; user: object }): void {
  if (localStorage.getItem('CapacitorStorage._access_token') !== null) return
  localStorage.setItem('CapacitorStorage._access_token', JSON.stringify(token))
  localStorage.setItem('CapacitorStorage.user_model', JSON.stringify(JSON.stringify(user)))
}
