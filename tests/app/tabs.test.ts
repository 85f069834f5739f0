import { expect, test } from 'vitest'
import { userPath } from '../../local-cloud/paths'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

test('a tab is drawn before it is opened, but until then it sends no request and nobody can reach it', async () => {
  const cloud = await startCloud()
  const [anna, ben] = cloud.family.adults
  const picture = `${cloud.url}/v0/b/local/o/ben?alt=media`
  cloud.documents.merge(userPath(ben!.phoneNumber), { avatar: picture })
  const phone = await Phone.open(cloud, { owner: anna })
  const { page } = phone
  let hasAskedForBen = false
  await page.route(picture, (route) => {
    hasAskedForBen = true
    return route.abort()
  })
  const devices = () => cloud.journal.requestsTo('/api/device/frame').length
  const hidden = page.locator('section[hidden]')
  const row = hidden.getByText('My contacts')
  await row.waitFor({ state: 'attached' })
  await hidden.getByText('Ben Berg', { exact: true }).waitFor({ state: 'attached' })
  await page.waitForTimeout(500)
  expect([hasAskedForBen, devices()]).toEqual([false, 0])

  const reader = await page.context().newCDPSession(page)
  const { nodes } = await reader.send('Accessibility.getFullAXTree')
  const heard = nodes.map(({ name }) => String(name?.value))
  expect(heard).toContain('Settings')
  expect(heard.filter((name) => /My contacts|Ben Berg/.test(name))).toEqual([])
  const takesFocus = (button: Element | null) => {
    ;(button as HTMLElement).focus()
    return document.activeElement === button
  }
  expect(
    await hidden.getByRole('button', { includeHidden: true }).last().evaluate(takesFocus),
  ).toBe(false)

  await page.getByRole('tab', { name: 'Chat' }).click()
  await expect.poll(() => hasAskedForBen).toBe(true)
  expect(devices()).toBe(0)
  await page.getByRole('tab', { name: 'Settings' }).click()
  await expect.poll(devices).toBe(1)
})

test('the map, which asks for its size at every tap, costs no layout while its tab is hidden', async () => {
  const cloud = await startCloud()
  const { page } = await Phone.open(cloud, { owner: cloud.family.adults[0] })
  const map = page.locator('.maplibregl-map')
  await map.waitFor()
  const boxes = () => map.evaluate((element) => element.getClientRects().length)
  expect(await boxes()).toBe(1)
  await page.getByRole('tab', { name: 'Chat' }).click()
  await expect.poll(boxes).toBe(0)
  await page.getByRole('tab', { name: 'Home' }).click()
  await expect.poll(boxes).toBe(1)
})
