import { expect, test } from 'vitest'
import { imeiIn } from './imeiIn'

const imei = '861234567890123'

test.each([
  ['split by blanks', ['IMEI: 86 123456 789012 3'], imei],
  ['in one piece', ['Model V5', 'IMEI:861234567890123', ''], imei],
  ['bare', [imei], imei],
  ['the later one of two', ['IMEI: 111111111111111', imei, 'V5'], imei],
  ['one digit too many, labelled', ['IMEI: 8612345678901234'], imei],
  ['one digit too many, bare', ['8612345678901234'], ''],
  ['without its colon', ['IMEI 861234567890123'], ''],
  ['in small letters', ['imei: 861234567890123'], ''],
  ['nothing', [], ''],
])('reads an IMEI %s', (_name, lines, expected) => {
  expect(imeiIn(lines)).toBe(expected)
})
