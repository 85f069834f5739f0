import { plainDigits } from '@/core/plainDigits'
import { withPlus } from '@/core/withPlus'

/** A number as the server puts it together. */
export interface PhoneNumber {
  phoneCode: string
  phoneNumber: string
}

/** Numbers may be typed as phones write them: "(555) 0001", "0151/234", "+49 151 234". */
export const phoneCharacters = (typed: string): string =>
  plainDigits(typed).replaceAll(/[^\d\s+()/.-]/g, '')

/** Whether the dial code is typed too, whatever country is chosen. */
export const isWholeNumber = (typed: string): boolean => withPlus(typed).startsWith('+')

/** What people dial first at home, by dial code, where it isn't only a zero. */
const atHome: Record<string, RegExp> = {
  '+1': /^[01]/,
  '+7': /^(0|8(?=\d{10}$))/,
  '+36': /^06?/,
  '+370': /^(0|8(?=\d{8}$))/,
  '+375': /^8?0/,
}

/** The number that somebody means who has chosen a country with this dial code. */
export function typedPhoneNumber(dialCode: string, typed: string): PhoneNumber {
  if (isWholeNumber(typed)) {
    // "+49 (0)151": the zero is for those at home.
    const digits = digitsOf(withPlus(typed).replace('(0)', ''))
    return { phoneCode: '', phoneNumber: `+${digits}` }
  }
  const phoneNumber = digitsOf(typed).replace(atHome[dialCode] ?? /^0/, '')
  return { phoneCode: dialCode, phoneNumber }
}

export const digitsOf = (text: string): string => text.replaceAll(/\D/g, '')
