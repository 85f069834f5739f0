import { find, findIfPresent } from '@/core/registry'
import type { CountryListModel } from './CountryListModel'
import { countryOf } from './countryOf'
import { digitsOf, phoneCharacters } from './phoneCharacters'
import { typedPhoneNumber } from './typedPhoneNumber'

const SHORTEST = 5

/** The country of the user's own number, or else the one that the phone is in. */
export function homeCountry(): CountryListModel | undefined {
  const { list, defaultCountry } = find('CountryListController')
  const own = findIfPresent('Session')?.userModel?.phoneNumber ?? ''
  return countryOf(own, list) ?? defaultCountry
}

/** A number in the server's format. People often leave out the dial code. */
export function internationalNumber(typed: string, country = homeCountry()): string {
  const { phoneCode, phoneNumber } = typedPhoneNumber(country ?? {}, phoneCharacters(typed))
  return phoneCode + phoneNumber
}

/** The phone number in a search text, in the server's format. Undefined if the text isn't a number. */
export function numberIn(text: string): string | undefined {
  const isNumber = !/\p{L}/u.test(text) && digitsOf(phoneCharacters(text)).length >= SHORTEST
  return isNumber ? internationalNumber(text) : undefined
}
