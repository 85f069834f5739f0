import { expect, inject, test } from 'vitest'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import type { Child } from '../../local-cloud/family/people/Child'
import { annaInChat } from '../calls/calling'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

async function annasPhone({ isInBrowser = false } = {}) {
  const cloud = await startCloud()
  const [anna, ben] = cloud.family.adults
  const phone = await Phone.open(cloud, { owner: anna, isInBrowser })
  return { cloud, phone, anna: anna!, ben: ben! }
}

test('a tapped notification starts the app with its chat open above the home page', async () => {
  // Browsers name the notification in the address, which has to forget it.
  const { phone, ben } = await annasPhone({ isInBrowser: true })
  const notification = JSON.stringify({ peerid: ben.phoneNumber })
  await phone.page.goto(`${inject('appUrl')}?${new URLSearchParams({ notification })}`)
  await phone.page.getByRole('heading', { name: ben.fullname }).waitFor()
  await phone.tap('Back')
  await phone.page.getByRole('tab', { name: 'Home' }).click()
  expect(phone.page.url()).not.toContain('notification')
})

test('a notification shows a message unchanged, whichever push service delivers it', async () => {
  // A phone has only one push service. In a browser a service worker shows the notifications.
  const { cloud, phone, anna, ben } = await annasPhone({ isInBrowser: true })
  const send = (message: object) => cloud.push.send(anna.username, message)
  const onPhone = () => expect.poll(() => phone.notifications())
  await expect.poll(() => send({ data: {} })).toBe(1)

  const words = `don't say "Logout Key"`
  const chat = { peerid: ben.phoneNumber, sendby: ben.phoneNumber }
  send({ data: chat, notification: { title: 'One', body: words } })
  send({ data: JSON.stringify(chat).replaceAll('"', "'"), title: 'Two', body: words })
  await onPhone().toEqual([`One: ${words}`, `Two: ${words}`])

  // In the background the service worker shows the notifications.
  await phone.page.evaluate(() => Object.defineProperty(document, 'hidden', { value: true }))
  send({ data: chat, notification: { title: 'Six', body: words } })
  await onPhone().toContain(`Six: ${words}`)
  await phone.page.getByRole('tab', { name: 'Home' }).waitFor()

  await phone.page.evaluate(
    (clearNotification) =>
      new BroadcastChannel('NOTIFICATION_PORT_CHANNEL').postMessage({ clearNotification }),
    ben.phoneNumber,
  )
  await onPhone().toEqual([])
})

/** Says that there is new software for the child's watch. Returns how many phones it has reached. */
function announce(cloud: LocalCloud, { name: childname, watches }: Child): number {
  const data = { key: 'WATCH_NEW_VERSION', childname, imei: watches[0]!.imei, autoupdate: 'false' }
  return cloud.push.send('anna.berg', { data })
}

const offer = ({ page }: Phone, child: Child) =>
  page.getByText(`New software is available for ${child.name}'s watch.`)

test('new software is offered for one watch after the other, and the offer leads to its update page', async () => {
  const { cloud, phone } = await annasPhone()
  const { page } = phone
  const [first, second] = cloud.family.children.filter(({ watches }) => watches.length > 0)
  const noDialog = () => expect.poll(() => page.getByRole('dialog').count()).toBe(0)
  await expect.poll(() => announce(cloud, first!)).toBe(1)
  for (const child of [first!, second!, second!]) announce(cloud, child)
  await offer(phone, first!).waitFor()
  await phone.tap('Update now')
  await page.getByRole('heading', { name: 'Time to update' }).waitFor()
  await noDialog()
  await phone.tap('Back')
  await offer(phone, second!).waitFor()
  await phone.tap('Not now')
  await noDialog()
})

test('new software is offered only after a call has ended', async () => {
  const cloud = await startCloud()
  const phone = await annaInChat(cloud, /^Ben Berg/)
  await phone.tap('Voice call')
  await phone.page.getByText('00:00:0').waitFor()
  const [child] = cloud.family.children
  await expect.poll(() => announce(cloud, child!)).toBe(1)
  await phone.page.waitForTimeout(1000)
  expect(await phone.page.getByRole('dialog').count()).toBe(0)
  await phone.tap('End call')
  await offer(phone, child!).waitFor()
})
