import { fromBase64, toBase64 } from '@/core/base64'

/** The value of a box entry as text. Plain JSON can't hold dates, bytes or infinite numbers. */
export function toStoredText(value: unknown): string {
  return JSON.stringify(marked(value))
}

export function fromStoredText(text: string): unknown {
  return JSON.parse(text, (_, value: unknown) => unmarked(value))
}

function marked(value: unknown): unknown {
  if (typeof value === 'number' && !Number.isFinite(value)) return { $number: String(value) }
  if (typeof value !== 'object' || value === null) return value
  if (value instanceof Date) return { $date: marked(value.getTime()) }
  if (value instanceof Uint8Array) return { $bytes: toBase64(value) }
  if (Array.isArray(value)) return value.map(marked)
  const entries = Object.entries(value).map(([name, member]) => [name, marked(member)] as const)
  // A field of the value itself may begin with `$`, like the marks above.
  const isOdd = entries.some(([name]) => name.startsWith('$'))
  return isOdd ? { $entries: entries } : Object.fromEntries(entries)
}

/** `JSON.parse` calls this for inner values before outer ones. */
function unmarked(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value
  if ('$number' in value) return Number(value.$number)
  if ('$date' in value) return new Date(value.$date as number)
  if ('$bytes' in value) return fromBase64(value.$bytes as string)
  return '$entries' in value ? Object.fromEntries(value.$entries as [string, unknown][]) : value
}
