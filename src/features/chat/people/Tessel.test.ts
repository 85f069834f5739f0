import { expect, test } from 'vitest'
import { Tessel } from './Tessel'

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
])('%s has the initials %s', (name, initials) => expect(Tessel.getInitials(name)).toBe(initials))

test('the given name wins, even an empty one', () => {
  expect(Tessel.getNickname({ aliasName: '', nickname: 'mia', name: 'Mia' })).toBe('')
  expect(Tessel.getNickname({ name: 'Mia' })).toBe('Mia')
})
