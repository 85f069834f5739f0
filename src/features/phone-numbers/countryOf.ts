import { withPlus } from '@/core/withPlus'
import type { CountryListModel } from './CountryListModel'
import { digitsOf, hasDialCode } from './phoneCharacters'

/** Preferred where several countries share a dial code. */
const largest = ['US', 'RU', 'GB']

/** The country whose dial code a number begins with. `selected` is preferred if its dial code fits. */
export function countryOf(
  typed: string,
  countries: readonly CountryListModel[],
  selected?: CountryListModel,
): CountryListModel | undefined {
  if (!hasDialCode(typed)) return undefined
  const digits = digitsOf(withPlus(typed))
  const codeOf = ({ phoneCode = '' }: CountryListModel) => digitsOf(phoneCode)
  const fits = (country: CountryListModel) =>
    codeOf(country) !== '' && digits.startsWith(codeOf(country))
  if (selected && fits(selected)) return selected
  const longest = Math.max(...countries.filter(fits).map((country) => codeOf(country).length))
  const fitting = countries.filter((one) => fits(one) && codeOf(one).length === longest)
  return fitting.find(({ countryShort = '' }) => largest.includes(countryShort)) ?? fitting[0]
}
