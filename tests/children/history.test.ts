import { setTimeout as wait } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

test('the location history shows when a child was home and left school, and where on the map', async () => {
  const cloud = await startCloud()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0] })
  const { page } = phone
  await page.getByRole('tab', { name: 'Settings' }).click()
  await phone.tap(/^Mia/)
  await phone.tap('History')
  // Today's history isn't complete yet.
  await phone.tap('Earlier')
  const panel = page.getByRole('button', { name: 'Location history' })
  const arrows = page.locator('.map-marker [data-drawing=map-arrow]')
  for (const end of ['start', 'end'])
    await page.locator(`.map-marker [data-drawing=map-${end}]`).waitFor()
  expect(await arrows.count()).toBeGreaterThan(5)

  await panel.click()
  const rows = page.getByRole('listitem')
  await rows
    .filter({ hasText: /Mia is at Home.*0?7:\d\d/ })
    .first()
    .waitFor()
  const left = rows.filter({ hasText: /Mia left School.*13:\d\d/ })
  await left.scrollIntoViewIfNeeded()
  await left.click()
  await expect.poll(() => panel.getAttribute('aria-expanded')).toBe('false')
})

test('a location history that is open at midnight goes on to the new day', async () => {
  // Midnight must not come between the sample data and the page.
  const left = new Date().setHours(24, 0, 0, 0) - Date.now()
  if (left < 60_000) await wait(left)
  const cloud = await startCloud()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0] })
  const { page } = phone
  await page.getByRole('tab', { name: 'Settings' }).click()
  await phone.tap(/^Mia/)
  await phone.tap('History')
  const day = page.getByRole('button', { name: /^\d\d-\w+-\d{4}$/ })
  const today = await day.textContent()
  await page.locator('.map-marker [data-drawing=map-start]').waitFor()
  await page.clock.install()
  await page.clock.fastForward('24:00:00')
  await page.getByText('Nothing here yet').filter({ visible: true }).first().waitFor()
  expect(await day.textContent()).not.toBe(today)
  await phone.tap('Earlier')
  await expect.poll(() => day.textContent()).toBe(today)
})
