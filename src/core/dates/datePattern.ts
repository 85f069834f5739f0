import { dateFormat } from './dateFormat'

const TOKENS = /'([^']*)'|yyyy|yy|y|MMMM|MMM|MM|M|EEEE|EEE|dd|d|HH|H|hh|h|mm|ss|SSS|a/g

/** Formats a date by a pattern such as "dd MMMM yyyy", with names in the given locale. */
export function formatPattern(date: Date, wanted: string, locale?: string): string {
  const pattern = /^(zh|ja)/.test(locale ?? '') ? yearFirst(wanted) : wanted
  const named = (options: Intl.DateTimeFormatOptions, type: Intl.DateTimeFormatPartTypes) =>
    dateFormat(locale, { ...options, calendar: 'gregory', numberingSystem: 'latn' })
      .formatToParts(date)
      .find((part) => part.type === type)?.value ?? ''
  /**
   * Some languages inflect a month's name beside a day. Where that gives a bare number, use the name
   * alone.
   */
  const month = (length: 'long' | 'short') => {
    const beside = named({ day: 'numeric', month: length }, 'month')
    if (!/^\d+$/.test(beside)) return beside
    return dateFormat(locale, { month: length, calendar: 'gregory' }).format(date)
  }
  const hours12 = date.getHours() % 12 || 12

  const write: Record<string, () => string> = {
    yyyy: () => pad(date.getFullYear(), 4),
    yy: () => pad(date.getFullYear() % 100, 2),
    y: () => String(date.getFullYear()),
    MMMM: () => month('long'),
    MMM: () => month('short'),
    MM: () => pad(date.getMonth() + 1, 2),
    M: () => String(date.getMonth() + 1),
    EEEE: () => named({ weekday: 'long' }, 'weekday'),
    EEE: () => named({ weekday: 'short' }, 'weekday'),
    dd: () => pad(date.getDate(), 2),
    d: () => String(date.getDate()),
    HH: () => pad(date.getHours(), 2),
    H: () => String(date.getHours()),
    hh: () => pad(hours12, 2),
    h: () => String(hours12),
    mm: () => pad(date.getMinutes(), 2),
    ss: () => pad(date.getSeconds(), 2),
    SSS: () => pad(date.getMilliseconds(), 3),
    a: () => named({ hour: 'numeric', hour12: true }, 'dayPeriod'),
  }
  return pattern.replace(TOKENS, (token, literal?: string) => literal ?? write[token]!())
}

/** Chinese and Japanese have only one order for a date with the month's name. */
const yearFirst = (pattern: string): string =>
  pattern.replace(/dd[ -]MMMM?[ -]yyyy/, 'yyyy年M月d日').replace('MMM yyyy', 'yyyy年M月')

const READABLE = ['yyyy', 'MM', 'dd', 'HH', 'mm', 'ss', 'SSS']

/** Parses digits by the same pattern, as UTC; undefined when they don't match. */
export function parsePattern(text: string, pattern: string): Date | undefined {
  const found: Record<string, number> = {}
  const order: string[] = []
  const escaped = pattern.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
  const expression = escaped.replace(new RegExp(READABLE.join('|'), 'g'), (token) => {
    order.push(token)
    return `(\\d{${token.length}})`
  })
  const match = new RegExp(`^${expression}$`).exec(text)
  if (!match) return undefined
  order.forEach((token, index) => (found[token] = Number(match[index + 1])))
  const { yyyy = 1970, MM = 1, dd = 1, HH = 0, mm = 0, ss = 0, SSS = 0 } = found
  const date = new Date(Date.UTC(yyyy, MM - 1, dd, HH, mm, ss, SSS))
  // The 31st of June would otherwise become the 1st of July.
  const isReal = date.getUTCMonth() === MM - 1 && date.getUTCDate() === dd && HH < 24 && mm < 60
  return isReal ? date : undefined
}

function pad(value: number, length: number): string {
  return String(value).padStart(length, '0')
}
