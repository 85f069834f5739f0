import { expect, inject, test } from 'vitest'
import type { Child } from '../../local-cloud/family/people/Child'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

async function annasPhone() {
  const cloud = await startCloud()
  const [anna, ben] = cloud.family.adults
  const phone = await Phone.open(cloud, { owner: anna })
  return { cloud, phone, anna: anna!, ben: ben! }
}

test('a tapped notification starts the app with its chat open above the home page', async () => {
  const { phone, ben } = await annasPhone()
  const notification = JSON.stringify({ peerid: ben.phoneNumber })
  await phone.page.goto(`${inject('appUrl')}?${new URLSearchParams({ notification })}`)
  await phone.page.getByRole('heading', { name: ben.fullname }).waitFor()
  await phone.tap('Back')
  await phone.page.getByRole('tab', { name: 'Home' }).click()
  expect(phone.page.url()).not.toContain('notification')
})

test('a notification shows a message unchanged, whichever push service delivers it', async () => {
  const { cloud, phone, anna, ben } = await annasPhone()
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

test('new software is offered for one watch after the other, and the offer leads to its update page', async () => {
  const { cloud, phone, anna } = await annasPhone()
  const { page } = phone
  const [first, second] = cloud.family.children.filter(({ watches }) => watches.length > 0)
  const announce = ({ name: childname, watches }: Child) => {
    const data = { key: 'WATCH_NEW_VERSION', childname, imei: watches[0]!.imei }
    return cloud.push.send(anna.username, { data: { ...data, autoupdate: 'false' } })
  }
  const offer = (child: Child) =>
    page.getByText(`New software is available for ${child.name}'s watch.`)
  const noDialog = () => expect.poll(() => page.getByRole('dialog').count()).toBe(0)
  await expect.poll(() => announce(first!)).toBe(1)
  for (const child of [first!, second!, second!]) announce(child)
  await offer(first!).waitFor()
  await phone.tap('Update now')
  await page.getByRole('heading', { name: 'Time to update' }).waitFor()
  await noDialog()
  await phone.tap('Back')
  await offer(second!).waitFor()
  await phone.tap('Not now')
  await noDialog()
})
