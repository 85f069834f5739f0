/** The names and values that a push message carries for the app. */
export type PushData = Readonly<Record<string, string>>

/** A push message, whichever of the two services sent it. */
export interface PushMessage {
  /** Absent when it can't be read. */
  data?: PushData
  /** What the sender wants to be shown. */
  notification?: { title?: string; body?: string }
}

/** The second service sends its data as text, the first one as an object. */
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

/** Some phones hand the text on with single quotes in place of double ones. */
function parse(text: string): unknown {
  for (const attempt of [text, text.replaceAll("'", '"')]) {
    try {
      return JSON.parse(attempt)
    } catch {
      // The next attempt may be read.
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
