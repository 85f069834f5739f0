import { expect, test } from 'vitest'
import { getInitials, getNickname } from './Member'

test.each([
  ['john smith', 'JS'],
  ['Anna', 'AN'],
  [' x ', 'X'],
  ['José Ángel', 'JN'],
  ["O'Brien", 'OB'],
  ['a.b c', 'AC'],
  ['王小明', '?'],
  ['', '?'],
  [undefined, '?'],
])('%s has the initials %s', (name, initials) => expect(getInitials(name)).toBe(initials))

test('the given name wins, even an empty one', () => {
  expect(getNickname({ aliasName: '', nickname: 'mia', name: 'Mia' })).toBe('')
  expect(getNickname({ name: 'Mia' })).toBe('Mia')
})
