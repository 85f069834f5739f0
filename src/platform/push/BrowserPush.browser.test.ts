import { expect, onTestFinished, test, vi } from 'vitest'
import { cdp } from 'vitest/browser'
import { provide } from '@/core/registry'
import { DeviceDetails } from '../device/DeviceDetails'
import { BrowserPush } from './BrowserPush'
import type { PushListener } from './Push'
import { keepTappedNotifications } from './tappedNotifications'

/** Allows notifications, and no other permission, until the end of the test. */
async function allowNotifications(): Promise<void> {
  const { targetInfo } = await cdp().send('Target.getTargetInfo')
  const { browserContextId } = targetInfo
  await cdp().send('Browser.grantPermissions', { permissions: ['notifications'], browserContextId })
  onTestFinished(async () => {
    await cdp().send('Browser.resetPermissions', { browserContextId })
  })
}

test('a notification that is tapped while the app is starting is opened later', async () => {
  keepTappedNotifications()
  const opened = { peerid: 'mia.berg' }
  navigator.serviceWorker.dispatchEvent(new MessageEvent('message', { data: { opened } }))
  const onOpened = vi.fn<PushListener['onOpened']>()
  await new BrowserPush().start({ onToken() {}, onMessage() {}, onOpened })
  expect(onOpened).toHaveBeenCalledExactlyOnceWith(opened)
})

test('removing notifications loses none that is shown meanwhile', async () => {
  await allowNotifications()
  const details = await DeviceDetails.init()
  provide('DeviceDetails', () => details)
  const push = new BrowserPush()
  await push.start({ onToken() {}, onMessage() {}, onOpened() {} })

  const ids = Array.from({ length: 40 }, (_, index) => index + 1)
  await Promise.all(
    ids.flatMap((id) => [push.show({ id, title: `No. ${id}`, data: {} }), push.cancel([0])]),
  )
  const [worker] = await navigator.serviceWorker.getRegistrations()
  const shown = await worker!.getNotifications()
  shown.forEach((notification) => notification.close())
  expect(shown.map(({ tag }) => Number(tag)).toSorted((one, other) => one - other)).toEqual(ids)
})
