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
