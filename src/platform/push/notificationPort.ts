import type { PushMessage } from './PushMessage'

/** The name under which the background reaches the open app. */
const NOTIFICATION_PORT = 'NOTIFICATION_PORT_CHANNEL'

/**
 * A message that came in the background, with the id of the notification that was shown for it; or
 * the chat whose notifications are to go.
 */
export type PortMessage = (PushMessage & { id?: number }) | { clearNotification: string }

export function listenToNotificationPort(hear: (message: PortMessage) => void): () => void {
  const port = new BroadcastChannel(NOTIFICATION_PORT)
  port.addEventListener('message', ({ data }: MessageEvent<PortMessage>) => hear(data))
  return () => port.close()
}

export function sendToNotificationPort(message: PortMessage): void {
  const port = new BroadcastChannel(NOTIFICATION_PORT)
  port.postMessage(message)
  port.close()
}
