import { expect, test } from 'vitest'
import { codeIn } from './codeIn'

test.each([
  ['?code=abc', 'abc'],
  ['?state=xyz&code=a%2Bc&more=1', 'a+c'],
  ['?error=access_denied&code=abc', ''],
  ['?state=xyz&error=access_denied', ''],
  ['?word=abc&more=1', 'abc'],
  ['?code=&word=abc', ''],
  ['', ''],
])('the code in a URL with %j', (query, code) => {
  expect(codeIn(`https://example.com/return${query}`)).toBe(code)
})
