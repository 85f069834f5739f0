import sqlite3InitModule from '@sqlite.org/sqlite-wasm'
import type { Page } from 'playwright-core'
import type { DocumentChange } from '../src/platform/documents/documentTypes'
import { MessageStore } from '../src/platform/messages/MessageStore'
import type { Measure } from '../scripts/bench'
import { heapOf } from './tools/heapOf'
import { mediansInTurns } from './tools/median'
import { openApp, phone } from './tools/openApp'
import { serveBare } from './tools/serve'
import { signIn } from './tools/signIn'
import { slowFrame } from './tools/slowFrame'

const LONG_CHAT = 'Grandma'
/** Has 500 members. */
const LARGE_GROUP = 'Linden Street'
const INCOMING = 1000

/**
 * Measures the chat page with 10,000 messages, in a private chat and a group, and the message store.
 */
export default async function chat(): Promise<Measure[]> {
  const { cloud, url, browser, close: closeApp } = await openApp()
  const bare = await serveBare('chat-page')
  // Each page has its own window, since a covered page draws no frames.
  const page = await browser.newPage(phone)
  const list = await browser.newPage(phone)
  await signIn(page, url, cloud.family.adults[0]!)
  await page.getByRole('tab', { name: 'Chat' }).click()
  await list.goto(bare.url)

  const store = await openStore()
  const measures: Measure[] = []
  for (const name of [LONG_CHAT, LARGE_GROUP]) {
    await open(page, name)
    // A long chat loads its history when it is first opened.
    await page.waitForTimeout(10_000)
    measures.push(
      {
        name: `tap on "${name}" to its newest message painted in ms`,
        ...(await mediansInTurns(
          9,
          () => openingTime(page, name),
          async () => store.pageTime() + (await frameTime(page)),
        )),
        bar: 1.5,
      },
      {
        name: `95th percentile frame while scrolling the 10,000 messages of "${name}" in ms`,
        ...(await mediansInTurns(
          5,
          () => slowFrame(page.getByRole('log')),
          () => slowFrame(list.getByRole('log')),
        )),
        bar: 1.1,
      },
    )
    await close(page)
  }
  measures.push({
    name: 'storing 1,000 incoming messages in ms',
    ...(await mediansInTurns(
      15,
      () => store.snapshotTime(),
      async () => store.transactionTime(),
    )),
    bar: 1.4,
  })
  await open(page, LONG_CHAT)
  measures.push({ name: 'memory after 50 opened chats in MB', ...(await memory(page)), bar: 1.1 })
  await Promise.all([closeApp(), bare.close()])
  return measures
}

async function open(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name }).first().click()
  // Phones have no mouse that hovers over the moving rows.
  await page.mouse.move(0, 0)
  await page.locator('[role=log] [data-index]').last().waitFor()
}

async function close(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Back' }).last().click()
  await page.getByRole('log').waitFor({ state: 'detached' })
}

/** The time from the tap until the frame after the page is shown with its messages, in ms. */
async function openingTime(page: Page, chat: string): Promise<number> {
  await close(page)
  return page.evaluate(async (name) => {
    const rows = [...document.querySelectorAll<HTMLElement>('[role=listitem] button, li button')]
    const start = performance.now()
    rows.find(({ textContent }) => textContent.startsWith(name))!.click()
    while (
      !document.querySelector('.ion-page:not(.ion-page-invisible) > * [role=log] [data-index]')
    )
      await new Promise(requestAnimationFrame)
    await new Promise((resolve) => setTimeout(resolve))
    return performance.now() - start
  }, chat)
}

function frameTime(page: Page): Promise<number> {
  return page.evaluate(async () => {
    const start = await new Promise<number>(requestAnimationFrame)
    return (await new Promise<number>(requestAnimationFrame)) - start
  })
}

async function memory(page: Page): Promise<{ ours: number; floor: number }> {
  const visit = async (times: number) => {
    for (let time = 0; time < times; time++) {
      await close(page)
      await open(page, time % 2 ? 'Ben' : 'Carla')
    }
    return heapOf(page)
  }
  const floor = await visit(5)
  return { ours: await visit(45), floor }
}

/** The app's message store and a bare table, both in memory, with a long chat in them. */
async function openStore() {
  const { oo1 } = await sqlite3InitModule()
  const database = new oo1.DB()
  const store = new MessageStore(database)
  let latest = 0
  const changes = (): DocumentChange[] =>
    Array.from({ length: INCOMING }, () => {
      const timestamp = ++latest
      const message = { from: 'a', to: 'b', timestamp, type: 0, content: 'SGVsbG8=', sname: 'Anna' }
      return { kind: 'added', id: String(timestamp), data: message, hasPendingWrites: false }
    })
  const receive = (incoming: DocumentChange[]) =>
    store.applySnapshot({
      chatId: 'a-b',
      userId: 'b',
      part: { since: 0, until: Infinity },
      isFromServer: true,
      changes: incoming,
    })
  for (let at = 0; at < 10_000; at += INCOMING) await receive(changes())

  const rows = database.selectArrays('SELECT * FROM ChatMessageTable LIMIT ?', [INCOMING])
  const places = rows[0]!.map(() => '?').join()
  database.exec('CREATE TABLE Bare AS SELECT * FROM ChatMessageTable WHERE false')
  return {
    pageTime() {
      const start = performance.now()
      store.page('a-b', 0, 20)
      return performance.now() - start
    },
    async snapshotTime() {
      const incoming = changes()
      const start = performance.now()
      await receive(incoming)
      return performance.now() - start
    },
    transactionTime() {
      const start = performance.now()
      database.transaction(() => {
        const insert = database.prepare(`INSERT INTO Bare VALUES (${places})`)
        for (const row of rows) insert.bind(row).stepReset()
        insert.finalize()
      })
      return performance.now() - start
    },
  }
}
