import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { says, write } from './chatting'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'
import { leaveMoving } from '../phone/leaveMoving'

const row = (phone: Phone, name: string) =>
  phone.page.getByRole('listitem').filter({ hasText: name })
const openChats = (phone: Phone) => phone.page.getByRole('tab', { name: 'Chat' }).click()

async function choose(phone: Phone, chat: Locator, action: string) {
  // The browser reports a long press as a right click.
  await chat.getByRole('button').click({ button: 'right' })
  await phone.tap(action)
}

test('the list of chats counts new messages, and chats can be pinned, muted and deleted', async () => {
  const cloud = await startCloud()
  const [hers, his] = await Phone.ofBothParents(cloud)
  await Promise.all([openChats(hers), openChats(his)])
  const chat = row(hers, 'Ben Berg')
  const first = hers.page.getByRole('listitem').first()

  await row(his, 'Anna Berg').click()
  await write(his, 'The cake is ready')
  await write(his, 'Where are you?')
  await expect.poll(() => chat.textContent()).toMatch(/Where are you\?.*2$/)
  await expect.poll(() => first.textContent()).toContain('Ben Berg')

  await choose(hers, row(hers, 'Carla Stern'), 'Pin chat')
  await expect.poll(() => first.textContent()).toContain('Carla Stern')
  await choose(hers, chat, 'Mute')
  await chat.getByRole('img', { name: 'Muted chat' }).waitFor()

  await choose(hers, chat, 'Delete chat')
  await hers.tap('Confirm')
  await chat.waitFor({ state: 'detached' })
  await write(his, 'Then I eat it alone')
  await expect.poll(() => chat.textContent()).toMatch(/Then I eat it alone.*1$/)

  await chat.click()
  await hers.page.getByRole('textbox', { name: 'Write a message' }).waitFor()
  await hers.page.getByText('Then I eat it alone').last().waitFor()
  expect(await hers.page.getByText('Where are you?').count()).toBe(0)
  await hers.tap('Back')
  await expect.poll(() => chat.textContent()).not.toMatch(/1$/)
})

test('a chat counts as read after a quick look at it on a busy phone', async () => {
  const cloud = await startCloud()
  const [hers, his] = await Phone.ofBothParents(cloud)
  await Promise.all([openChats(hers), openChats(his)])
  await row(his, 'Anna Berg').click()
  await write(his, 'Where are you?')
  const chat = row(hers, 'Ben Berg')
  await expect.poll(() => chat.textContent()).toMatch(/1$/)
  await hers.page.evaluate(() => {
    globalThis.requestIdleCallback = (run, { timeout = 0 } = {}) => Number(setTimeout(run, timeout))
  })
  await chat.click()
  await says(hers, 'Where are you?').waitFor()
  await hers.tap('Back')
  await expect.poll(() => chat.textContent()).not.toMatch(/1$/)
})

test('the list of chats shows its last rows after a look at another tab, also if it was still moving', async () => {
  const cloud = await startCloud()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0] })
  const { page } = phone
  await page.setViewportSize({ width: 390, height: 420 })
  await openChats(phone)
  const rows = page.getByRole('listitem')
  await rows.first().hover()
  const seeLast = async () => {
    await page.mouse.wheel(0, 500)
    return rows.last().getAttribute('data-index')
  }
  await expect.poll(seeLast).toBe('9')
  await leaveMoving(rows.last(), 'home')
  await page.waitForTimeout(500)
  await openChats(phone)
  await page.waitForTimeout(500)
  expect(await rows.last().getAttribute('data-index')).toBe('9')
})
