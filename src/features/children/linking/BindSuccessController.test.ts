import { beforeEach, expect, test } from 'vitest'
import { translations } from '@/core/texts/translations'
import { BindSuccessController } from './BindSuccessController'

beforeEach(() => {
  translations.add({
    en: {
      you_have_setup_the_zorvan_nubo: 'The watch',
      you_have_setup_the_mobile_phone: 'The phone',
      for_: 'for',
    },
    ko: {
      you_have_setup_the_zorvan_nubo: '@username: watch @model',
      you_have_setup_the_mobile_phone: '@username: phone @model',
    },
  })
})

test.each([
  ['en', true, 'The watch V7 for lily'],
  ['en', false, 'The phone V7 for lily'],
  ['ko', true, 'lily: watch V7'],
  ['ko', false, 'lily: phone V7'],
])('in %s it says what was linked (a watch: %s)', (language, isWatch, expected) => {
  translations.setLanguage(language)
  const device = { token: '', imei: '', model: 'V7', username: 'lily', isWatch }
  const text = new BindSuccessController(device).getDesc()
  expect(text.replaceAll(/[\u2068\u2069]/g, '')).toBe(expected)
})
