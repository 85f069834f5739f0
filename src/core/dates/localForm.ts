import { isoLocaleMapping } from '../texts/languageCodes'
import { translations } from '../texts/translations'
import { momentOf } from './momentOf'

/** Making the first format takes longer than drawing a page of messages. */
const formats = new Map<string, Intl.DateTimeFormat>()

/**
 * A moment in the form that is usual where the user's language is spoken. What others wrote may be
 * no moment at all; then nothing is said.
 */
export function localForm(time: Date | number, options: Intl.DateTimeFormatOptions): string {
  const moment = momentOf(Number(time))
  if (!moment) return ''
  const locale = dateLocale()
  const key = JSON.stringify([locale, options])
  const known = formats.get(key) ?? new Intl.DateTimeFormat(locale, options)
  formats.set(key, known)
  return known.format(moment)
}

/** Dates are written in the language of the words around them. */
export function dateLocale(): string {
  const { languageOnScreen } = translations
  return isoLocaleMapping[languageOnScreen] ?? languageOnScreen
}
