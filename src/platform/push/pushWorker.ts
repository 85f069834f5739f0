/**
 * The app's service worker. It shows messages that come while the app is in the background or closed,
 * passes them on to the open app, and opens the app when a notification is tapped.
 */
import { inTurn } from './inTurn'
import { launchAddress } from './launchNotification'
import { sendToNotificationPort } from './notificationPort'
import { drawNotificationId } from './Push'
import { readPushMessage, type PushData } from './PushMessage'

interface LastingEvent extends Event {
  waitUntil(work: Promise<unknown>): void
}

interface Page {
  focus(): Promise<unknown>
  postMessage(message: unknown): void
}

/** The parts of a service worker's global scope that are used here. The types of a page lack them. */
interface ServiceWorkerScope {
  registration: ServiceWorkerRegistration
  clients: {
    matchAll(options: { type: 'window'; includeUncontrolled: boolean }): Promise<Page[]>
    openWindow(address: string): Promise<unknown>
  }
  addEventListener(
    name: 'push',
    hear: (event: LastingEvent & { data: { json(): unknown } | null }) => void,
  ): void
  addEventListener(name: 'message', hear: (event: LastingEvent & { data: unknown }) => void): void
  addEventListener(
    name: 'notificationclick',
    hear: (event: LastingEvent & { notification: Notification }) => void,
  ): void
}

const scope = globalThis as unknown as ServiceWorkerScope

scope.addEventListener('push', (event) => event.waitUntil(receive(event.data?.json())))
// Sent by the open app, which receives messages through its own WebSocket.
scope.addEventListener('message', (event) => event.waitUntil(receive(event.data)))
scope.addEventListener('notificationclick', (event) => event.waitUntil(lead(event.notification)))

async function receive(json: unknown): Promise<void> {
  const message = readPushMessage(json)
  const id = drawNotificationId()
  sendToNotificationPort({ ...message, id })
  if (!message.notification) return
  const { title = '', body } = message.notification
  const { data = {} } = message
  const options = { body, data, tag: String(id) }
  await inTurn(() => scope.registration.showNotification(title, options))
}

async function lead(notification: Notification): Promise<void> {
  notification.close()
  const data = notification.data as PushData
  const [page] = await scope.clients.matchAll({ type: 'window', includeUncontrolled: true })
  if (page) {
    page.postMessage({ opened: data })
    await page.focus()
  } else await scope.clients.openWindow(launchAddress(data))
}
