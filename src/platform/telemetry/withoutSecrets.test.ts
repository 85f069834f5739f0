import { expect, test } from 'vitest'
import { withoutSecrets } from './withoutSecrets'

const clean = (text: string) => withoutSecrets(new Error(text), 'adult-anna.berg').message

test.each([
  ['No chat with +15550001 here', 'No chat with ******** here'],
  ['(0151) 000 88 is taken', '******** is taken'],
  ['+1 555\u2011000\u00a01 and +49/151.00088', '******** and ********'],
  ['٠١٥٥٥٠٠٠١', '********'],
  ['No document prod/users/`+15550001`/settings', 'No document prod/users/`********`/settings'],
  ['GET /users/%2B15550001 failed', 'GET /users/******** failed'],
  ['The code 123 456 is wrong', 'The code ******** is wrong'],
])('no phone number or code stays in "%s"', (text, expected) => {
  expect(clean(text)).toBe(expected)
})

test.each([
  ['adult-anna.berg is gone', '******** is gone'],
  ['No child with the token child-mia here', 'No child with the token ******** here'],
  ['Refused: {"usertoken": "child-mia", "name": "Mia"}', 'Refused: {"usertoken":********'],
  [
    String.raw`Body: "{\"password\":\"three little words\"}"`,
    String.raw`Body: "{\"password\":********`,
  ],
  ['%7B%22token%22%3A%22child%22', '%7B%22token%22%3A********'],
  ['["Authorization","child-mia"]', '["Authorization","********"]'],
  ['<token>child</token>', '<token>********'],
  ['Set-Cookie: sid=abc', 'Set-Cookie:********'],
  ['Authorization: Bearer abc.def', 'Authorization:********'],
  ['Sent Bearer abc.def in vain', 'Sent Bearer ******** in vain'],
  ['Bad token eyJhbGciOi.eyJzdWIiOi.c2ln!', 'Bad token ********!'],
  ['Key 550e8400-e29b-41d4-a716-446655440000', 'Key ********'],
  ['GET https://a.example/b?phone=1&c=d failed', 'GET https://a.example/b?******** failed'],
  ['https://a.example/b#code=d', 'https://a.example/b#********'],
  ['https://anna:tea@a.example/b', 'https://********/b'],
])('no token, password or query stays in "%s"', (text, expected) => {
  expect(clean(text)).toBe(expected)
})

test.each([
  `Unexpected token '<', "<!doctype "... is not valid JSON`,
  'Cannot read private member #box from an object, or a?.b',
  'FirebaseError: [code=permission-denied]: Missing permissions, status 403 after 30000 ms',
  'Failed to fetch https://localhost/assets/ChatPage-B1a23456.js',
])('the description of the error itself stays: %s', (text) => {
  expect(clean(text)).toBe(text)
})

test('the stack keeps file names, lines and columns, and loses its secrets', () => {
  const error = new TypeError('No +15550001')
  error.stack = `TypeError: No +15550001
    at Object.+15550001 (https://localhost/assets/index-D3f41234.js:2:345678)`
  const { name, stack } = withoutSecrets(error)
  expect(name).toBe('TypeError')
  expect(stack).toBe('    at Object.******** (https://localhost/assets/index-D3f41234.js:2:345678)')
})

test('a thrown value that is no error is reported too', () => {
  expect(withoutSecrets({ code: 'LOST', phone: '+15550001' }).message).toBe(
    '{code: LOST, phone: ********}',
  )
})
