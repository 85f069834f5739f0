import { expect, test } from 'vitest'
import type { Adult } from '../../local-cloud/family/people/Adult'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'
import { openFeed } from './feed'
import { choose, chooseFromGallery, postsOf, write } from './writePost'

const UNSENT = "Your post hasn't been sent yet"

/** The note in the feed. A toast can have the same text. */
const strip = ({ page }: Phone) => page.locator('ion-content').getByText(UNSENT)

/** Breaks the request for a user's posts. The app needs it before it sends a post. */
const breakPosts = (cloud: LocalCloud) =>
  cloud.faults.add({ on: 'rest', path: '/api/article/?', method: 'GET', do: 'cut' })

async function writeKiteDay(phone: Phone): Promise<void> {
  await openFeed(phone)
  await choose(phone, ['kite.jpg'])
  await write(phone.page, 'Kite day')
  await phone.tap('Post')
  await strip(phone).waitFor()
}

test('an unsent post survives a restart and the end of the session, and only its author sees it', async () => {
  const cloud = await startCloud()
  const [anna, ben] = cloud.family.adults as [Adult, Adult]
  const mend = breakPosts(cloud)
  const phone = await Phone.open(cloud, { owner: anna })
  await writeKiteDay(phone)

  // The server ends the session.
  const body = { code: '1001', msg: 'Please sign in again' }
  cloud.faults.add({ on: 'rest', path: '/api/user/', do: 'refuse', status: 401, body, times: 1 })
  await phone.restart()
  await phone.tap('OK')
  await phone.signIn(ben)
  await openFeed(phone)
  expect(await strip(phone).count()).toBe(0)
  await phone.tap('Back')
  await phone.signOut()
  mend()
  await phone.signIn(anna)
  await expect.poll(() => postsOf(cloud, 'Kite day')).toMatchObject([{ author: anna.username }])
  await openFeed(phone)
  await phone.page.getByRole('article').filter({ hasText: 'Kite day' }).waitFor()
  expect(await strip(phone).count()).toBe(0)
})

test('an unsent post from an older version of the app survives if the first request ends the session', async () => {
  const cloud = await startCloud()
  const [anna] = cloud.family.adults
  const phone = await Phone.open(cloud, { owner: anna })
  await phone.page.getByRole('tab', { name: 'Home' }).waitFor()
  await phone.page.evaluate(async () => {
    localStorage.removeItem('CapacitorStorage.unsent_posts_moved')
    const opening = indexedDB.open('boxes')
    await new Promise((resolve) => (opening.onsuccess = resolve))
    const store = opening.result.transaction('account', 'readwrite').objectStore('account')
    const files = [new File(['a'], 'a.jpg', { type: 'image/jpeg' })]
    const post = { id: 1, files, isVideo: false, content: 'Kite day', roleIds: [1], alike: 0 }
    const writing = store.put(post, ['unsentPosts', 1])
    await new Promise((resolve) => (writing.onsuccess = resolve))
    opening.result.close()
  })
  const end = cloud.faults.add({ on: 'rest', do: 'refuse', status: 401, body: { msg: 'Bye' } })
  await phone.restart()
  await phone.tap('OK')
  end()
  await phone.signIn(anna!)
  await expect.poll(() => postsOf(cloud, 'Kite day')).toHaveLength(1)
})

test("a family's first post can be opened from the map while it is unsent", async () => {
  const cloud = await startCloud()
  cloud.family.moments.posts = []
  breakPosts(cloud)
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0]! })
  const card = phone.page.getByRole('button', { name: 'Latest post' }).first()
  await phone.tap('Add')
  await phone.page.getByRole('menuitem', { name: 'New post' }).click()
  await chooseFromGallery(phone, ['kite.jpg'])
  await phone.tap('Post')
  await card.click()
  await expect.poll(() => strip(phone).isVisible()).toBe(true)
})

test('with two windows open, an unsent post is sent once', async () => {
  const cloud = await startCloud()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0]! })
  const mend = breakPosts(cloud)
  await writeKiteDay(phone)
  const other = await phone.page.context().newPage()
  await other.goto(phone.page.url())
  await other.getByRole('button', { name: 'Latest post' }).first().click()
  await other.getByRole('article').nth(1).waitFor()
  mend()
  for (const page of [other, phone.page]) {
    await page.bringToFront()
    await page.context().setOffline(true)
    await page.waitForTimeout(1000)
    await page.context().setOffline(false)
    await page.waitForTimeout(3000)
  }
  expect(postsOf(cloud, 'Kite day')).toHaveLength(1)
})
