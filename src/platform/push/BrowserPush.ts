import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { environment } from '../environment'
import { inTurn } from './inTurn'
import { takeLaunchNotification } from './launchNotification'
import { drawNotificationId, type LocalNotification, type Push, type PushListener } from './Push'
import { readPushMessage } from './PushMessage'
// oxlint-disable-next-line import/default -- Vite makes an address of it.
import workerAddress from './pushWorker?worker&url'
import { followTappedNotifications } from './tappedNotifications'

/** Push messages in a browser: they come through a WebSocket, and a service worker shows them. */
export class BrowserPush implements Push {
  /** Undefined if the browser has no service workers, as on a page without HTTPS. */
  private worker?: Promise<ServiceWorkerRegistration>
  private token = newToken()
  private channel?: WebSocket

  constructor(private readonly pauseBeforeNextTry = 5000) {}

  async start(listener: PushListener): Promise<void> {
    const launched = takeLaunchNotification()
    if (launched) listener.onOpened(launched)

    const hasWorkers = 'serviceWorker' in navigator && 'Notification' in window
    if (hasWorkers) this.worker = activeWorker()
    if (environment('PUSH_CHANNEL_URL')) this.openChannel(listener)
    if (!hasWorkers) return

    followTappedNotifications((data) => listener.onOpened(data))
    await this.worker
    await Notification.requestPermission()
  }

  async getToken(): Promise<string> {
    return this.token
  }

  async deleteToken(): Promise<void> {
    this.token = newToken()
    if (this.channel?.readyState === WebSocket.OPEN) this.register()
  }

  async show({ id, title = '', body, data }: LocalNotification): Promise<void> {
    if (!this.mayShow) return
    const worker = await this.worker
    if (!worker) return
    await inTurn(() => worker.showNotification(title, { body, data, tag: String(id) }))
  }

  cancel(ids: readonly number[]): Promise<void> {
    return this.close(({ tag }) => ids.includes(Number(tag)))
  }

  cancelAll(): Promise<void> {
    return this.close(() => true)
  }

  private async close(isMeant: (notification: Notification) => boolean): Promise<void> {
    const worker = await this.worker
    if (!worker) return
    const notifications = await inTurn(() => worker.getNotifications())
    for (const notification of notifications.filter(isMeant)) notification.close()
  }

  private get mayShow(): boolean {
    return 'Notification' in window && Notification.permission === 'granted'
  }

  private openChannel(listener: PushListener): void {
    const channel = new WebSocket(environment('PUSH_CHANNEL_URL'))
    this.channel = channel
    channel.addEventListener('open', () => this.register())
    channel.addEventListener('message', ({ data }: MessageEvent<string>) => {
      inBackground('BrowserPush', this.receive(data, listener))
    })
    channel.addEventListener('close', () =>
      setTimeout(() => this.openChannel(listener), this.pauseBeforeNextTry),
    )
  }

  private register(): void {
    this.channel?.send(JSON.stringify({ token: this.token }))
  }

  /** While the app is in the background, its service worker shows the message. */
  private async receive(text: string, listener: PushListener): Promise<void> {
    const json: unknown = JSON.parse(text)
    const isForWorker = document.hidden && this.mayShow && find('Session').isSignedIn
    const worker = isForWorker ? await this.worker : undefined
    if (worker) worker.active?.postMessage(json)
    else listener.onMessage(readPushMessage(json))
  }
}

const newToken = () => `browser-${drawNotificationId()}`

/** Resolves when the worker is active. Before that, it can't show notifications. */
async function activeWorker(): Promise<ServiceWorkerRegistration> {
  const registration = await navigator.serviceWorker.register(workerAddress, { type: 'module' })
  const coming = registration.installing ?? registration.waiting
  while (!registration.active && coming && coming.state !== 'redundant')
    await new Promise((resolve) => coming.addEventListener('statechange', resolve, { once: true }))
  return registration
}
