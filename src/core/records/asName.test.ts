import { expect, test } from 'vitest'
import { asName } from './asName'

const family = '👨‍👩‍👧‍👦'

test.each([
  ['an ordinary name', ' Zoë  O’Neill-Łuk ', 'Zoë O’Neill-Łuk'],
  ['a Hebrew name with its mark', 'נועה\u200f', 'נועה\u200f'],
  ['line breaks and tabs', 'Mia\n\n\u2028Berg\t', 'Mia Berg'],
  ['marks that turn the following words', '\u202eaiM\u2069 \u2067Berg', 'aiM Berg'],
  ['only what nobody can see', ' \u3000\u200b\u200d ', ''],
  ['too many letters', 'Maximilian '.repeat(45), `${'Maximilian '.repeat(7)}Max…`],
  ['emojis of many code points', family.repeat(80), family.repeat(80)],
  ['too many of them', family.repeat(81), `${family.repeat(80)}…`],
])('a name with %s fits every page', (_, typed, shown) => {
  expect(asName.fromJson(typed, '')).toBe(shown)
  expect(asName.fromBox(shown, '')).toBe(shown)
})
