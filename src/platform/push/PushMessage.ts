/** The data of a push message. */
export type PushData = Readonly<Record<string, string>>

/** A push message of either push service. */
export interface PushMessage {
  /** Undefined if it can't be read. */
  data?: PushData
  /** The notification that the server wants to be shown. */
  notification?: { title?: string; body?: string }
}

/** Huawei's service sends `data` as text, Firebase as an object. */
export function readPushMessage(json: unknown): PushMessage {
  const message = isObject(json) ? json : {}
  return typeof message.data === 'string'
    ? readHuaweiMessage(message)
    : readFirebaseMessage(message)
}

export function readFirebaseMessage(message: { data?: unknown; notification?: unknown }) {
  const { title, body } = isObject(message.notification) ? message.notification : {}
  return messageOf(readData(message.data ?? {}), title, body)
}

function readHuaweiMessage(message: { title?: unknown; body?: unknown; data?: unknown }) {
  const data = readData(typeof message.data === 'string' ? parse(message.data) : {})
  return messageOf(data, data?.title ?? message.title, data?.body ?? message.body)
}

function messageOf(data: PushData | undefined, title: unknown, body: unknown): PushMessage {
  const notification = { title: textOf(title), body: textOf(body) }
  const isShown = notification.title !== undefined || notification.body !== undefined
  return { data, ...(isShown && { notification }) }
}

/** Some phones replace the double quotes by single ones. */
function parse(text: string): unknown {
  for (const attempt of [text, text.replaceAll("'", '"')]) {
    try {
      return JSON.parse(attempt)
    } catch {
      // Try the next one.
    }
  }
  return undefined
}

function readData(json: unknown): PushData | undefined {
  if (!isObject(json)) return undefined
  const entries = Object.entries(json).filter(([, value]) => value !== null && value !== undefined)
  return Object.fromEntries(
    entries.map(([key, value]) => [key, typeof value === 'string' ? value : JSON.stringify(value)]),
  )
}

function textOf(value: unknown): string | undefined {
  return typeof value === 'string' && value !== '' ? value : undefined
}

function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
