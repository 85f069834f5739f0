import { withPlus } from '@/core/withPlus'

/** A number as the server puts it together. */
export interface PhoneNumber {
  phoneCode: string
  phoneNumber: string
}

/** Numbers may be typed as phones write them: "(555) 0001", "0151/234", "+49 151 234". */
export const phoneCharacters = (typed: string): string => typed.replaceAll(/[^\d\s+()/.-]/g, '')

/** Whether the dial code is typed too, whatever country is chosen. */
export const isWholeNumber = (typed: string): boolean => withPlus(typed).startsWith('+')

/** The number that somebody means who has chosen a country with this dial code. */
export function typedPhoneNumber(dialCode: string, typed: string): PhoneNumber {
  if (isWholeNumber(typed)) return { phoneCode: '', phoneNumber: `+${digitsOf(withPlus(typed))}` }
  // At home people dial a zero first, and in North America the dial code itself.
  const phoneNumber = digitsOf(typed).replace(dialCode === '+1' ? /^[01]/ : /^0/, '')
  return { phoneCode: dialCode, phoneNumber }
}

export const digitsOf = (text: string): string => text.replaceAll(/\D/g, '')
