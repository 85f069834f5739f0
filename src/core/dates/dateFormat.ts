/** Making the first format takes longer than drawing a page of messages. */
const formats = new Map<string, Intl.DateTimeFormat>()

/** The same format for the same words, made once. */
export function dateFormat(
  locale: string | undefined,
  options: Intl.DateTimeFormatOptions,
): Intl.DateTimeFormat {
  // A format keeps the time zone in which it was made, and phones travel.
  const key = JSON.stringify([locale, options, new Date().getTimezoneOffset()])
  const known = formats.get(key) ?? new Intl.DateTimeFormat(locale, options)
  formats.set(key, known)
  return known
}
