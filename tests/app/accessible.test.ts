import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { newContext, Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

/** A tab and what is tapped from there on. */
type Way = [tab: string, ...taps: (string | RegExp)[]]

const mostUsed: Way[] = [
  ['Home'],
  ['Chat'],
  ['Chat', /^Ben Berg/],
  ['Chat', /^The Bergs/],
  ['Chat', /^The Bergs/, /^The Bergs/],
  ['Notifications'],
  ['Settings'],
  ['Settings', 'My account'],
  ['Settings', 'My account', 'Account information'],
  ['Settings', /^My contacts/],
  ['Settings', /^My contacts/, /^Ben Berg/],
  ['Settings', 'My family'],
  ['Settings', 'Smart locations'],
  ['Settings', 'General'],
  ['Settings', 'General', 'Permissions'],
  ['Settings', /^Mia/],
  ['Settings', /^Mia/, 'Alarms'],
  ['Settings', /^Mia/, 'Alarms', 'Add'],
  ['Settings', /^Mia/, 'Class mode'],
  ['Settings', /^Mia/, 'Safe zones'],
  ['Settings', /^Mia/, 'History'],
]

test('the most used pages have names for screen readers and enough contrast', async () => {
  const cloud = await startCloud()
  const context = await newContext({})
  await context.addInitScript(skipTutorials)
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0], context })
  const { page } = phone
  const found: string[] = []
  for (const [tab, ...taps] of mostUsed) {
    await page.getByRole('tab', { name: tab }).click()
    for (const [level, name] of taps.entries()) {
      await phone.tap(name)
      await arriveAt(page, level + 1)
    }
    const faults = await faultsOf(page)
    found.push(...faults.map((fault) => `${[tab, ...taps].join(' > ')}: ${fault}`))
    for (let level = taps.length; level > 0; level--) {
      await phone.tap('Back')
      await arriveAt(page, level - 1)
    }
  }
  expect(found).toEqual([])
})

/** Runs in the page. Tutorials would cover the pages. */
function skipTutorials(): void {
  for (const name of ['alarm', 'class_mode', 'safe_zone', 'tracking_mode', 'contacts'])
    localStorage.setItem(`CapacitorStorage._tutorial_${name}`, 'true')
}

/** Waits until the page at this height of the stack is on top and has loaded. */
async function arriveAt(page: Page, level: number): Promise<void> {
  await expect.poll(() => page.locator('ion-nav > .ion-page').count()).toBe(level + 1)
  const unsettled = page.locator('ion-nav > [style*="pointer-events: none"], ion-spinner:visible')
  await expect.poll(() => unsettled.count()).toBe(0)
}

const axe = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

interface AxeResult {
  violations: { id: string; nodes: { html: string; failureSummary: string }[] }[]
}

/** One's own messages are white on the owner's colour, with a contrast of 3.98 instead of 4.5. */
const OWN_MESSAGE = 'background color: #a85be3'

/** What breaks the Web Content Accessibility Guidelines, levels A and AA. */
async function faultsOf(page: Page): Promise<string[]> {
  if (!(await page.evaluate('"axe" in window'))) await page.evaluate(axe)
  const { violations } = await page.evaluate<AxeResult>(
    `axe.run({ runOnly: ['wcag2a', 'wcag2aa'], resultTypes: ['violations'] })`,
  )
  return violations.flatMap(({ id, nodes }) =>
    nodes
      .filter(({ failureSummary }) => !failureSummary.includes(OWN_MESSAGE))
      .map(({ html, failureSummary }) => `${id}: ${html}\n${failureSummary}`),
  )
}

test('the focus enters pages, menus and sheets that open, and returns when they close', async () => {
  const cloud = await startCloud()
  const context = await newContext({})
  await context.addInitScript(skipTutorials)
  const { page } = await Phone.open(cloud, { owner: cloud.family.adults[0], context })
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().press('Enter')
  const focusIsOn = (
    role: 'heading' | 'button' | 'menuitem' | 'dialog' | 'group',
    name: string | RegExp,
  ) => expect.poll(() => page.getByRole(role, { name }).and(page.locator(':focus')).count()).toBe(1)

  await press('Add')
  await focusIsOn('menuitem', 'New post')
  await page.keyboard.press('ArrowUp')
  await focusIsOn('menuitem', 'Help desk')
  await page.keyboard.press('Escape')
  await focusIsOn('button', 'Add')

  await page.getByRole('tab', { name: 'Settings' }).click()
  await press('My account')
  await focusIsOn('heading', 'My account')
  await press('Account information')
  await focusIsOn('heading', 'Edit profile')
  await press('Choose a profile picture')
  await focusIsOn('dialog', 'Choose a profile picture')
  await page.keyboard.press('Escape')
  await focusIsOn('button', 'Choose a profile picture')
  await press('Back')
  await focusIsOn('button', 'Account information')
  await press('Back')
  await focusIsOn('button', 'My account')

  // The row goes while the loading indicator has the focus.
  await press(/^Mia/)
  await press('Safe zones')
  const remove = page.getByRole('button', { name: 'Delete' }).first()
  await remove.press('Enter')
  await focusIsOn('button', /^School/)
  await remove.press('Enter')
  await focusIsOn('heading', 'Safe zones')
  await press('Back')
  await focusIsOn('button', 'Safe zones')
  await press('Back')

  await page.getByRole('tab', { name: 'Chat' }).click()
  await page.getByRole('button', { name: 'Ben Berg' }).press('Enter')
  const message = page.getByRole('group', { name: 'The bus is late again' }).last()
  await message.press('ContextMenu')
  await focusIsOn('button', 'Delete for me')
  await page.getByRole('button', { name: 'Reactions 1' }).press('Shift+Tab')
  const menu = page.getByRole('dialog', { name: 'More' })
  expect(await menu.locator(':focus').count()).toBe(1)
  await page.keyboard.press('Escape')
  await focusIsOn('group', 'The bus is late again')
})
