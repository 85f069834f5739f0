/** Cached, since creating the first format takes longer than drawing a page of messages. */
const formats = new Map<string, Intl.DateTimeFormat>()

export function dateFormat(
  locale: string | undefined,
  options: Intl.DateTimeFormatOptions,
): Intl.DateTimeFormat {
  // A format keeps the time zone it was created in, and phones travel.
  const key = JSON.stringify([locale, options, new Date().getTimezoneOffset()])
  const known = formats.get(key) ?? new Intl.DateTimeFormat(locale, options)
  formats.set(key, known)
  return known
}
