import { parsePhoneNumberFromString } from 'libphonenumber-js/min'
import { withPlus } from '@/core/withPlus'
import { digitsOf, isWholeNumber } from './phoneCharacters'

/** A phone number in two parts, which are joined for the server. */
export interface PhoneNumber {
  phoneCode: string
  phoneNumber: string
}

/**
 * The number meant by `typed`, if a country with this dial code is chosen. Each country has rules of its
 * own: the first 0 is only dialled within Germany, but belongs to the number in Ivory Coast.
 */
export function typedPhoneNumber(dialCode: string, typed: string): PhoneNumber {
  const isWhole = isWholeNumber(typed)
  const phoneCode = isWhole ? '' : dialCode
  const parse = (text: string) =>
    parsePhoneNumberFromString(text, { defaultCallingCode: digitsOf(dialCode) })
  let number = parse(withPlus(typed))
  if (!isWhole && !number?.isValid()) {
    // Many people type a first 0 also where none is dialled, as in Poland.
    const withoutZero = parse(digitsOf(typed).replace(/^0/, ''))
    if (withoutZero?.isValid()) number = withoutZero
  }
  if (number?.isPossible())
    return { phoneCode, phoneNumber: isWhole ? number.number : number.nationalNumber }
  // No country has such a number, so the server decides.
  const digits = digitsOf(withPlus(typed).replace('(0)', ''))
  return { phoneCode, phoneNumber: isWhole ? `+${digits}` : digits.replace(/^0/, '') }
}
