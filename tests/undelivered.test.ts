import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { chromium, type Page } from 'playwright-core'
import { expect, inject, onTestFinished, test } from 'vitest'
import { LocalCloud } from '../local-cloud/LocalCloud'
import { adultRecord } from '../local-cloud/rest/signIn'
import { messages, openChat, says, write } from './chatting'
import { keepSignIn, Phone } from './Phone'

const patience = { timeout: 20_000 }

async function startCloud(): Promise<LocalCloud> {
  const cloud = await LocalCloud.start()
  onTestFinished(() => cloud.stop())
  return cloud
}

const allRooms = ['prod', 'prod', 'messages']

/** The room of Anna and Ben. */
function roomIn({ documents }: LocalCloud): string {
  const rooms = documents.list(allRooms).map(({ id }) => id)
  return rooms.find((id) => id.includes('+15550001') && id.includes('+15550002'))!
}

/** How many documents hold the text. */
function arrivals(cloud: LocalCloud, text: string): number {
  const room = roomIn(cloud)
  const content = Buffer.from(text).toString('base64')
  const all = cloud.documents.list([...allRooms, room, room])
  return all.filter(({ data }) => data.content === content).length
}

/** A phone that ends in its first second may not have stored yet who is in its chats. */
async function keepWhatIsKnown({ page }: Phone): Promise<void> {
  await page.evaluate(async () => {
    const opening = indexedDB.open('boxes')
    await new Promise((resolve) => (opening.onsuccess = resolve))
    const behindAllOthers = opening.result.transaction('account', 'readwrite')
    behindAllOthers.objectStore('account').count()
    await new Promise((resolve) => (behindAllOthers.oncomplete = resolve))
    opening.result.close()
  })
}

/** What hasn't reached the server is faint. */
const isWaiting = (phone: Phone, text: string) =>
  says(phone, text).evaluate(
    (words) => getComputedStyle(words.closest('[role=group]')!).opacity === '0.5',
  )

async function retry(phone: Phone, text: string): Promise<void> {
  await says(phone, text).click({ button: 'right' })
  await phone.tap('Retry')
}

test('what is written without a line waits on the phone and arrives once', async () => {
  const cloud = await startCloud()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0]! })
  await openChat(phone, /^Ben Berg/)
  await keepWhatIsKnown(phone)
  const arrivesOnce = async (text: string) => {
    await expect.poll(() => isWaiting(phone, text), patience).toBe(false)
    expect(await says(phone, text).count()).toBe(1)
    await expect.poll(() => arrivals(cloud, text), patience).toBe(1)
  }

  phone.line.cut()
  await phone.restart()
  await openChat(phone, /^Ben Berg/)
  const texts = ['In the tunnel', 'Still in it']
  for (const text of texts) {
    await write(phone, text)
    expect(await isWaiting(phone, text)).toBe(true)
  }
  await phone.restart()
  phone.line.restore()
  await openChat(phone, /^Ben Berg/)
  for (const text of texts) {
    expect(await isWaiting(phone, text)).toBe(true)
    await retry(phone, text)
    await arrivesOnce(text)
  }

  // The line fails while a message is on its way, and its writer doesn't wait for its return.
  await write(phone, 'Out again')
  phone.line.cut()
  if (await isWaiting(phone, 'Out again')) await retry(phone, 'Out again')
  phone.line.restore()
  // As the phone tells it; the database client would wait for up to half a minute.
  await phone.page.evaluate(() => dispatchEvent(new Event('online')))
  await arrivesOnce('Out again')

  const path = [...allRooms, roomIn(cloud), ''].join('/')
  cloud.faults.add({ on: 'documents', method: 'WRITE', path, times: 1, do: 'refuse' })
  await write(phone, 'Refused')
  await phone.tap('Not sent')
  await phone.tap('Retry')
  await arrivesOnce('Refused')
}, 120_000)

test('browsers killed twenty times lose no message that was shown, and double none', async () => {
  const useAndKill = async () => {
    const cloud = await startCloud()
    const files = mkdtempSync(join(tmpdir(), 'phone-'))
    onTestFinished(() => rmSync(files, { recursive: true, force: true }))
    const shown: string[] = []
    for (let round = 1; round <= 5; round++) {
      const { page, kill } = await startBrowser(cloud, files)
      await openChat({ page }, /^Ben Berg/)
      for (let number = 1; number <= 3; number++) {
        const text = `Round ${round}, message ${number}.`
        await write({ page }, text)
        await says({ page }, text).waitFor()
        shown.push(text)
      }
      // One more is on its way into the store.
      write({ page }, `Round ${round}, the last.`).catch(() => {})
      await kill()
    }

    const { page, kill } = await startBrowser(cloud, files)
    await openChat({ page }, /^Ben Berg/)
    const seen = new Set<string>()
    const missing = async () => {
      const texts = await messages({ page })
        .getByText(/^Round /)
        .allTextContents()
      expect(new Set(texts).size).toBe(texts.length)
      texts.forEach((text) => seen.add(text))
      await messages({ page }).evaluate((list) => (list.scrollTop -= 300))
      return shown.filter((text) => !seen.has(text))
    }
    await expect.poll(missing, patience).toEqual([])
    await kill()
  }
  await Promise.all([useAndKill(), useAndKill(), useAndKill(), useAndKill()])
}, 240_000)

/** A browser of its own, whose files outlive it. */
async function startBrowser(cloud: LocalCloud, files: string) {
  const program = process.env.CHROMIUM_PATH ?? '/usr/bin/chromium'
  const options = [
    '--headless',
    '--no-sandbox',
    '--remote-debugging-port=0',
    '--no-first-run',
    '--disable-gpu',
  ]
  const browser = spawn(program, [...options, `--user-data-dir=${files}`], {
    detached: true,
    stdio: ['ignore', 'ignore', 'pipe'],
  })
  const kill = async () => {
    if (browser.exitCode !== null || browser.signalCode) return
    process.kill(-browser.pid!, 'SIGKILL')
    await once(browser, 'close')
  }
  const address = await new Promise<string>((resolve) => {
    createInterface(browser.stderr).on('line', (line) => {
      const [, found] = /listening on (ws:\S+)/.exec(line) ?? []
      if (found) resolve(found)
    })
  })
  const [context] = (await chromium.connectOverCDP(address)).contexts()
  const page: Page = await context!.newPage()
  const environment = readFileSync('.env.example', 'utf8').replaceAll('8400', String(cloud.port))
  await page.route('**/.env', (route) => route.fulfill({ body: environment }))
  const owner = cloud.family.adults[0]!
  await page.addInitScript(keepSignIn, { token: owner.token, user: adultRecord(owner) })
  await page.goto(inject('appUrl'))
  return { page, kill }
}
