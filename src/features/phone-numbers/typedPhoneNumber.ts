import { isSupportedCountry, parsePhoneNumberFromString } from 'libphonenumber-js/min'
import { withPlus } from '@/core/withPlus'
import type { CountryListModel } from './CountryListModel'
import { digitsOf, hasDialCode } from './phoneCharacters'

/** A phone number in two parts, which are joined for the server. */
export interface PhoneNumber {
  phoneCode: string
  phoneNumber: string
}

/**
 * The number meant by `typed`, if this country is chosen. Each country has rules of its own: the first 0
 * is only dialled within Germany, but belongs to the number in Ivory Coast.
 */
export function typedPhoneNumber(
  { phoneCode = '', countryShort = '' }: Partial<CountryListModel>,
  typed: string,
): PhoneNumber {
  const isInternational = hasDialCode(typed)
  // The country tells more than its dial code, which some lists write as "+1-246".
  const defaultCountry = isSupportedCountry(countryShort) ? countryShort : undefined
  const parse = (text: string) => parsePhoneNumberFromString(text, { defaultCountry })
  let number = parse(withPlus(typed))
  if (!isInternational && !number?.isValid()) {
    // Many people type a first 0 also where none is dialled, as in Poland.
    const withoutZero = parse(digitsOf(typed).replace(/^0/, ''))
    if (withoutZero?.isValid()) number = withoutZero
  }
  if (number?.isPossible()) {
    const international = number.number
    return isInternational || !international.startsWith(phoneCode)
      ? { phoneCode: '', phoneNumber: international }
      : { phoneCode, phoneNumber: international.slice(phoneCode.length) }
  }
  // No country has such a number, so the server decides.
  const digits = digitsOf(withPlus(typed).replace('(0)', ''))
  return isInternational
    ? { phoneCode: '', phoneNumber: `+${digits}` }
    : { phoneCode, phoneNumber: digits.replace(/^0/, '') }
}
