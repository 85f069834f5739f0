import { find } from '@/core/registry'
import { reportError } from '@/core/reportError'
import { environment } from '../environment'
import { takeLaunchNotification } from './launchNotification'
import type { LocalNotification, Push, PushListener } from './Push'
import { readPushMessage, type PushData } from './PushMessage'
// oxlint-disable-next-line import/default -- Vite makes an address of it.
import workerAddress from './pushWorker?worker&url'

/** Push messages for the app in a browser: over a line of its own, and a service worker. */
export class BrowserPush implements Push {
  private worker?: ServiceWorkerRegistration
  private readonly token = `browser-${find('DeviceDetails').imei}`

  constructor(private readonly pauseBeforeNextTry = 5000) {}

  async start(listener: PushListener): Promise<void> {
    const launched = takeLaunchNotification()
    if (launched) listener.onOpened(launched)

    listener.onToken(this.token)
    if (environment('PUSH_CHANNEL_URL')) this.openChannel(listener)

    // Browsers offer neither to a page that came over an open line.
    if (!('serviceWorker' in navigator) || !('Notification' in window)) return
    navigator.serviceWorker.addEventListener('message', ({ data }: MessageEvent<unknown>) => {
      const { opened } = data as { opened?: PushData }
      if (opened) listener.onOpened(opened)
    })
    this.worker = await navigator.serviceWorker.register(workerAddress, { type: 'module' })
    await Notification.requestPermission()
  }

  async show({ id, title = '', body, data }: LocalNotification): Promise<void> {
    if (this.mayShow) await this.worker?.showNotification(title, { body, data, tag: String(id) })
  }

  async cancel(ids: readonly number[]): Promise<void> {
    const shown = (await this.worker?.getNotifications()) ?? []
    for (const notification of shown) {
      if (ids.includes(Number(notification.tag))) notification.close()
    }
  }

  private get mayShow(): boolean {
    return 'Notification' in window && Notification.permission === 'granted'
  }

  private openChannel(listener: PushListener): void {
    const channel = new WebSocket(environment('PUSH_CHANNEL_URL'))
    channel.addEventListener('open', () => channel.send(JSON.stringify({ token: this.token })))
    channel.addEventListener('message', ({ data }: MessageEvent<string>) => {
      try {
        this.receive(JSON.parse(data), listener)
      } catch (error) {
        reportError('FcmUtils', error)
      }
    })
    channel.addEventListener('close', () =>
      setTimeout(() => this.openChannel(listener), this.pauseBeforeNextTry),
    )
  }

  private receive(json: unknown, listener: PushListener): void {
    const background = document.hidden && this.mayShow && this.worker?.active
    if (background) background.postMessage(json)
    else listener.onMessage(readPushMessage(json))
  }
}
