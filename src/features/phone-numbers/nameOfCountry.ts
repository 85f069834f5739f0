import { dateLocale } from '@/core/dates/localForm'
import type { CountryListModel } from './CountryListModel'

/** By locale. */
const names = new Map<string, Intl.DisplayNames>()

/** A country's name in the user's language. The server knows only the English one. */
export function nameOfCountry({ country = '', countryShort = '' }: CountryListModel): string {
  const locale = dateLocale()
  if (locale === 'en' || !/^[A-Z]{2}$/.test(countryShort)) return country
  const known =
    names.get(locale) ??
    new Intl.DisplayNames([locale], { type: 'region', style: 'short', fallback: 'none' })
  names.set(locale, known)
  return known.of(countryShort) ?? country
}
