import type { PushData } from './PushMessage'

type Hear = (data: PushData) => unknown

const early: PushData[] = []
let tell: Hear = (data) => early.push(data)

/**
 * Call it as soon as the app starts. The service worker reports a tapped notification only once, so
 * early ones are kept until the app can open pages.
 */
export function keepTappedNotifications(): void {
  if (!('serviceWorker' in navigator)) return
  navigator.serviceWorker.addEventListener('message', ({ data }: MessageEvent<unknown>) => {
    const { opened } = data as { opened?: PushData }
    if (opened) tell(opened)
  })
}

/** Reports tapped notifications from now on, and those that were kept. */
export function followTappedNotifications(hear: Hear): void {
  tell = hear
  early.splice(0).forEach(hear)
}
