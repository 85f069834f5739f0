import { expect, test } from 'vitest'
import { audiowavesOf, levelsOf, readComment } from './readComment'

test.each([
  ['Hello', { kind: 'text', text: 'Hello' }],
  ['emojiii:a,b,c', { kind: 'emoji', urls: ['a', 'b', 'c'] }],
  ['emojiii:http://x/voice/1.m4a', { kind: 'voice', url: 'emojiii:http://x/voice/1.m4a' }],
])('%s', (body, comment) => {
  expect(readComment(body)).toEqual(comment)
})

test('sound levels travel with a decimal point', () => {
  expect(audiowavesOf([42.5, 10, 37.25])).toBe('42.5,10.0,37.25')
  expect(levelsOf(' 42.5,10.0 ')).toEqual([42.5, 10])
})
