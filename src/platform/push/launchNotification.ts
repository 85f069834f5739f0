import type { PushData } from './PushMessage'

const KEY = 'notification'

/** The address that opens the app with a notification that was tapped while it was closed. */
export function launchAddress(data: PushData): string {
  return `/?${new URLSearchParams({ [KEY]: JSON.stringify(data) })}`
}

/** Removes the notification from the address, so that reloading the page doesn't open it again. */
export function takeLaunchNotification(): PushData | undefined {
  const address = new URL(location.href)
  const text = address.searchParams.get(KEY)
  if (text === null) return undefined
  address.searchParams.delete(KEY)
  history.replaceState(history.state, '', address)
  try {
    const data = JSON.parse(text) as unknown
    return typeof data === 'object' && data !== null ? (data as PushData) : undefined
  } catch {
    return undefined
  }
}
