import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { chromium } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { messages, openChat, says, write } from './chatting'
import { Phone, shellOptions } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

test('phones that are killed twenty times lose and duplicate no message that was shown', async () => {
  const useAndKill = async () => {
    const cloud = await startCloud()
    const owner = cloud.family.adults[0]!
    const files = mkdtempSync(join(tmpdir(), 'phone-'))
    onTestFinished(() => rmSync(files, { recursive: true, force: true }))
    let { context, kill } = await startBrowser(files)
    let phone = await Phone.open(cloud, { owner, context })
    const shown: string[] = []
    for (let round = 1; round <= 5; round++) {
      await openChat(phone, /^Ben Berg/)
      for (let number = 1; number <= 3; number++) {
        const text = `Round ${round}, message ${number}.`
        await write(phone, text)
        await says(phone, text).waitFor()
        shown.push(text)
      }
      // One more message is being stored when the app is killed.
      write(phone, `Round ${round}, the last.`).catch(() => {})
      if (round < 5) await phone.crash()
    }
    // Killing the whole browser also loses what it hasn't written to its files yet.
    await kill()
    ;({ context, kill } = await startBrowser(files))
    phone = await Phone.open(cloud, { owner, context })

    await openChat(phone, /^Ben Berg/)
    const seen = new Set<string>()
    const missing = async () => {
      const texts = await messages(phone)
        .getByText(/^Round /)
        .allTextContents()
      expect(new Set(texts).size).toBe(texts.length)
      texts.forEach((text) => seen.add(text))
      await messages(phone).evaluate((list) => (list.scrollTop -= 300))
      return shown.filter((text) => !seen.has(text))
    }
    await expect.poll(missing).toEqual([])
  }
  await Promise.all([useAndKill(), useAndKill(), useAndKill(), useAndKill()])
})

/** Starts a separate browser, whose files are kept when it is killed. */
async function startBrowser(files: string) {
  const program = process.env.CHROMIUM_PATH ?? '/usr/bin/chromium'
  const options = [
    '--headless',
    // As root, Chromium doesn't start without this.
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
    '--remote-debugging-port=0',
    '--no-first-run',
    '--disable-gpu',
    ...shellOptions(),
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
  onTestFinished(kill)
  const address = await new Promise<string>((resolve) => {
    createInterface(browser.stderr).on('line', (line) => {
      const [, found] = /listening on (ws:\S+)/.exec(line) ?? []
      if (found) resolve(found)
    })
  })
  const [context] = (await chromium.connectOverCDP(address)).contexts()
  return { context: context!, kill }
}
