import { beforeAll, expect, test } from 'vitest'
import { translations } from '@/core/texts/translations'
import { areValid, TextInput } from './TextInput'

beforeAll(() => translations.add({ en: { this_field_is_required: 'Required' } }))

test.each([
  ['Mia 😀', 'Mia '],
  ['Room #12*', 'Room #12*'],
  ['1️⃣2', '2'],
  ['go → there ☀ ™', 'go  there  '],
  ['👩‍👧 and ❤️', ' and '],
  ['Zoë מיה 美雅', 'Zoë מיה 美雅'],
])('"%s" becomes "%s"', (typed, expected) => {
  const field = new TextInput()
  field.change(typed)
  expect(field.text).toBe(expected)
})

test('a field can allow emoji', () => {
  const field = new TextInput({ filter: false })
  field.change('1️⃣ 😀')
  expect(field.text).toBe('1️⃣ 😀')
})

test('formatters run after emoji are removed', () => {
  const field = new TextInput({ inputFormatters: [(text) => text.replace(/^0/, '')] })
  field.change('😀0171')
  expect(field.text).toBe('171')
})

test('an empty required field fails without calling its validator', () => {
  const rule = (text: string) => (text.length < 3 ? 'Too short' : undefined)
  const required = new TextInput({ checkEmpty: true, validator: rule })
  const other = new TextInput({ validator: rule })
  expect(areValid(required, other)).toBe(false)
  expect([required.error, other.error]).toEqual(['Required', 'Too short'])

  required.change('   ')
  expect(required.error).toBe('Required')
  required.change('Mi')
  expect(required.error).toBe('Too short')
  required.change('Mia')
  other.change('Ben')
  expect(areValid(required, other)).toBe(true)
})
