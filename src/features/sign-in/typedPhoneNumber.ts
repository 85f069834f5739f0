import { plainDigits } from '@/core/plainDigits'
import { withPlus } from '@/core/withPlus'

/** A phone number in two parts, which are joined for the server. */
export interface PhoneNumber {
  phoneCode: string
  phoneNumber: string
}

/** Removes characters that don't occur in numbers such as "(555) 0001" or "+49 151/234". */
export const phoneCharacters = (typed: string): string =>
  plainDigits(typed).replaceAll(/[^\d\s+()/.-]/g, '')

/** Whether the number was typed with a dial code. The chosen country then doesn't matter. */
export const isWholeNumber = (typed: string): boolean => withPlus(typed).startsWith('+')

/** Prefixes of calls within a country, by dial code, where it isn't simply 0. */
const domesticPrefixes: Record<string, RegExp> = {
  '+1': /^[01]/,
  '+7': /^(0|8(?=\d{10}$))/,
  '+36': /^06?/,
  '+370': /^(0|8(?=\d{8}$))/,
  '+375': /^8?0/,
}

/** The number meant by `typed`, if a country with this dial code is chosen. */
export function typedPhoneNumber(dialCode: string, typed: string): PhoneNumber {
  if (isWholeNumber(typed)) {
    // In "+49 (0)151", the 0 is only dialled within the country.
    const digits = digitsOf(withPlus(typed).replace('(0)', ''))
    return { phoneCode: '', phoneNumber: `+${digits}` }
  }
  const phoneNumber = digitsOf(typed).replace(domesticPrefixes[dialCode] ?? /^0/, '')
  return { phoneCode: dialCode, phoneNumber }
}

export const digitsOf = (text: string): string => text.replaceAll(/\D/g, '')
