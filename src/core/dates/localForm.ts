import { isoLocaleMapping } from '../texts/languageCodes'
import { translations } from '../texts/translations'
import { dateFormat } from './dateFormat'
import { momentOf } from './momentOf'

/** A moment in the user's usual format; empty for an invalid one, which others may have sent. */
export function localForm(time: Date | number, options: Intl.DateTimeFormatOptions): string {
  const moment = momentOf(Number(time))
  return moment ? dateFormat(dateLocale(), options).format(moment) : ''
}

/** Dates use the language of the texts around them. */
export function dateLocale(): string {
  const { languageOnScreen } = translations
  return isoLocaleMapping[languageOnScreen] ?? languageOnScreen
}
