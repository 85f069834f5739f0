import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { chromium, type Page } from 'playwright-core'
import { expect, inject, onTestFinished, test } from 'vitest'
import { LocalCloud } from '../local-cloud/LocalCloud'
import { adultRecord } from '../local-cloud/rest/account/signIn'
import { messages, openChat, says, write } from './chatting'
import { environmentAt, keepSignIn } from './Phone'

test('browsers killed twenty times lose no message that was shown, and double none', async () => {
  const useAndKill = async () => {
    const cloud = await LocalCloud.start()
    onTestFinished(() => cloud.stop())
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
    await expect.poll(missing, { timeout: 20_000 }).toEqual([])
    await kill()
  }
  await Promise.all([useAndKill(), useAndKill(), useAndKill(), useAndKill()])
}, 240_000)

/** A browser of its own, whose files outlive it. */
async function startBrowser(cloud: LocalCloud, files: string) {
  const program = process.env.CHROMIUM_PATH ?? '/usr/bin/chromium'
  const options = [
    '--headless',
    // Chromium doesn't start as root without it.
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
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
  const environment = environmentAt(`127.0.0.1:${cloud.port}`)
  await page.route('**/.env', (route) => route.fulfill({ body: environment }))
  const owner = cloud.family.adults[0]!
  await page.addInitScript(keepSignIn, { token: owner.token, user: adultRecord(owner) })
  await page.goto(inject('appUrl'))
  return { page, kill }
}
