import { withPlus } from '@/core/withPlus'
import type { CountryListModel } from './CountryListModel'
import { digitsOf, isWholeNumber } from './typedPhoneNumber'

/** Those whom most people mean by a dial code that several countries share. */
const largest = ['US', 'RU', 'GB']

/** Whose dial code a number begins with; `selected` is meant wherever its own fits. */
export function countryOf(
  typed: string,
  countries: readonly CountryListModel[],
  selected?: CountryListModel,
): CountryListModel | undefined {
  if (!isWholeNumber(typed)) return undefined
  const digits = digitsOf(withPlus(typed))
  const codeOf = ({ phoneCode = '' }: CountryListModel) => digitsOf(phoneCode)
  const fits = (country: CountryListModel) =>
    codeOf(country) !== '' && digits.startsWith(codeOf(country))
  if (selected && fits(selected)) return selected
  const longest = Math.max(...countries.filter(fits).map((country) => codeOf(country).length))
  const fitting = countries.filter((one) => fits(one) && codeOf(one).length === longest)
  return fitting.find(({ countryShort = '' }) => largest.includes(countryShort)) ?? fitting[0]
}
