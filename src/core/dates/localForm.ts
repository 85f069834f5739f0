import { isoLocaleMapping } from '../texts/languageCodes'
import { translations } from '../texts/translations'
import { dateFormat } from './dateFormat'
import { momentOf } from './momentOf'

/**
 * A moment in the form that is usual where the user's language is spoken. What others wrote may be
 * no moment at all; then nothing is said.
 */
export function localForm(time: Date | number, options: Intl.DateTimeFormatOptions): string {
  const moment = momentOf(Number(time))
  return moment ? dateFormat(dateLocale(), options).format(moment) : ''
}

/** Dates are written in the language of the words around them. */
export function dateLocale(): string {
  const { languageOnScreen } = translations
  return isoLocaleMapping[languageOnScreen] ?? languageOnScreen
}
