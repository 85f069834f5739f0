import { beforeAll, expect, test } from 'vitest'
import type { TextKey } from './TextKey'
import { t, translations } from './translations'

beforeAll(() => {
  translations.add({
    en: { search: 'Search', sent_to: 'Sent to @%', only_english: 'English' },
    he: { search: '', sent_to: 'נשלח אל @%' },
  })
  translations.setBuiltIn({
    en: { search: 'Find', only_built_in: 'Ours', only_english: 'Unused' },
    he: { search: 'חיפוש', only_built_in: 'שלנו' },
    de: { search: 'Suchen' },
  })
})

test.each([
  ['he', 'search', ''],
  ['he', 'only_english', 'English'],
  ['he', 'only_built_in', 'שלנו'],
  ['de', 'search', 'Suchen'],
  ['de', 'only_built_in', 'Ours'],
  ['id', 'search', 'Search'],
  ['he', 'nowhere', 'nowhere'],
])('in %s the key %s reads "%s"', (language, key, expected) => {
  translations.setLanguage(language)
  expect(t(key as TextKey)).toBe(expected)
})

test('a value is inserted into the text unchanged', () => {
  translations.setLanguage('en')
  expect(t('sent_to' as TextKey, { '@%': '$& 50%' })).toBe('Sent to $& 50%')
})
