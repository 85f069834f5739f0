import type { PushData } from './PushMessage'

type Hear = (data: PushData) => unknown

const early: PushData[] = []
let tell: Hear = (data) => early.push(data)

/**
 * Which notifications are tapped while the app is open, the service worker says only once. So the app
 * listens from its first moment on, long before it can lead anywhere.
 */
export function keepTappedNotifications(): void {
  if (!('serviceWorker' in navigator)) return
  navigator.serviceWorker.addEventListener('message', ({ data }: MessageEvent<unknown>) => {
    const { opened } = data as { opened?: PushData }
    if (opened) tell(opened)
  })
}

/** Tells of them from now on, and of those that came before. */
export function followTappedNotifications(hear: Hear): void {
  tell = hear
  early.splice(0).forEach(hear)
}
