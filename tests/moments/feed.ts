import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import { seenPosts } from '../../local-cloud/rest/moments/seenPosts'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

export async function openFeed({ page }: Phone): Promise<void> {
  await page.getByRole('button', { name: 'Latest post' }).first().click()
  await page.getByRole('article').nth(1).waitFor()
}

export async function annasFeed(): Promise<{ cloud: LocalCloud; phone: Phone; page: Page }> {
  const cloud = await startCloud()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0]! })
  await openFeed(phone)
  return { cloud, phone, page: phone.page }
}

export const cardOf = (page: Page, content: string): Locator =>
  page.getByRole('article').filter({ hasText: content }).filter({ visible: true })

/** Scrolls until a post is in the middle of the screen. Resolves to its position in px. */
export async function readUpTo(page: Page, content: string): Promise<number> {
  const card = cardOf(page, content)
  await page.mouse.move(200, 400)
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 500)
      return card.isVisible()
    })
    .toBe(true)
  await card.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  await page.waitForTimeout(500)
  return placeOf(page, content)
}

export const placeOf = async (page: Page, content: string): Promise<number> =>
  Math.round((await cardOf(page, content).boundingBox())!.y)

export const seenByAnna = (cloud: LocalCloud) => seenPosts({ cloud, user: cloud.family.adults[0]! })
