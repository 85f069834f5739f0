import { afterEach, expect, test } from 'vitest'
import { translations } from '@/core/texts/translations'
import { nameOfCountry } from './nameOfCountry'

afterEach(() => translations.setLanguage('en'))

test.each([
  ['en', 'US', 'The States'],
  ['de', 'US', 'USA'],
  ['de', 'AT', 'Österreich'],
  ['zh-cn', 'SG', '新加坡'],
  ['de', 'QX', 'The States'],
  ['de', 'unknown', 'The States'],
  ['de', undefined, 'The States'],
])('in "%s" the country %s has the name %s', (language, countryShort, name) => {
  translations.setBuiltIn({ [language]: {} })
  translations.setLanguage(language)
  expect(nameOfCountry({ country: 'The States', countryShort })).toBe(name)
})
