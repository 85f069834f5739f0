import type { PushMessage } from './PushMessage'

/** Name of the channel on which the open app receives messages from the background. */
const NOTIFICATION_PORT = 'NOTIFICATION_PORT_CHANNEL'

/**
 * A message that came in the background, with the id of its notification; or the chat whose
 * notifications should be removed.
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
