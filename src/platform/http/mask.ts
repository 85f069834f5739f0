export const MASK = '********'

/** Keys of secret values, besides all that contain "token" or "password". */
export const SECRET_KEYS = new Set([
  'authorization',
  'requestor',
  'requestee',
  'reportby',
  'reportuser',
  'accessedby',
  'relatives',
  'otp',
  'otpcode',
  'auth_code',
  'key',
])

function isSecretKey(key: string): boolean {
  return /token|password/i.test(key) || SECRET_KEYS.has(key.toLowerCase())
}

/** A copy for the log, with every secret value masked at any depth. */
export function masked(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(masked)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([key, inner]) => [
      key,
      isSecretKey(key) && inner !== null && inner !== '' ? MASK : masked(inner),
    ]),
  )
}

export function maskedUrl(url: string): string {
  return url.replace(/([?&])([^=&]+)=([^&]*)/g, (all, mark: string, key: string) =>
    isSecretKey(decodeURIComponent(key)) ? `${mark}${key}=${MASK}` : all,
  )
}

/** The text of a response for the log. Only JSON is masked. */
export function maskedText(text: string): string {
  try {
    return inLogForm(masked(JSON.parse(text)))
  } catch {
    return text
  }
}

/** Masks a secret everywhere in a text. */
export function without(secret: string, text: string): string {
  return secret ? text.replaceAll(secret, MASK) : text
}

/** Writes objects as `{key: value, key: value}`. */
export function inLogForm(value: unknown): string {
  if (value === undefined || value === null) return 'null'
  if (Array.isArray(value)) return `[${value.map(inLogForm).join(', ')}]`
  if (typeof value === 'object')
    return `{${Object.entries(value)
      .map(([key, inner]) => `${key}: ${inLogForm(inner)}`)
      .join(', ')}}`
  return typeof value === 'string' ? value : JSON.stringify(value)
}
