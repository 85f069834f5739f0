import { expect, test } from 'vitest'
import type { Navigator } from '@/app/Navigator'
import { provide } from '@/core/registry'
import { TextInput } from '@/ui/form/TextInput'
import type { CountryListController } from './CountryListController'
import { CountryListModel } from './CountryListModel'
import { PrefixCodeSelection } from './PrefixCodeSelection'

const dialCodes = {
  Bahamas: '+1',
  Canada: '+1',
  Germany: '+49',
  Kazakhstan: '+7',
  Montenegro: '+382',
  Nowhere: '',
  Russia: '+7',
  'United States': '+1',
}
const shorts = { Russia: 'RU', 'United States': 'US' } as Record<string, string>
const list = Object.entries(dialCodes).map(([country, phoneCode]) =>
  CountryListModel.create({ country, phoneCode, countryShort: shorts[country] }),
)

/** A form with a phone number and a country. */
function form() {
  const number = new TextInput()
  provide('CountryListController', () => ({ list }) as unknown as CountryListController)
  const selection = new PrefixCodeSelection({ number })
  const choose = (country: string) => {
    const open = async () => list.find((one) => one.country === country)
    provide('Navigator', () => ({ open }) as unknown as Navigator)
    return selection.chooseCountry()
  }
  return { number, selection, choose }
}

test.each([
  ['Canada', '0049 151', 'Germany'],
  ['Canada', '+382 67', 'Montenegro'],
  ['Canada', '+1 604', 'Canada'],
  ['Kazakhstan', '+7 701', 'Kazakhstan'],
  ['Germany', '+1 555', 'United States'],
  ['Germany', '+7 901', 'Russia'],
  ['Germany', '+3', 'Germany'],
  ['Germany', '1 555', 'Germany'],
])('with %s chosen, "%s" is a number of %s', async (chosen, typed, country) => {
  const { number, selection, choose } = form()
  await choose(chosen)
  number.change(typed)
  expect(selection.selectedCountry?.country).toBe(country)
})

test('choosing another country replaces the dial code in the number', async () => {
  const { number, selection, choose } = form()
  number.change('0049 151 49')
  await choose('Montenegro')
  expect(number.text).toBe('+382 151 49')
  expect(selection.selectedCountry?.country).toBe('Montenegro')
})
