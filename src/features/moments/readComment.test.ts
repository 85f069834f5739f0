import { expect, test } from 'vitest'
import { audiowavesOf, levelsOf, readComment } from './readComment'

test.each([
  ['Hello', { kind: 'text', text: 'Hello' }],
  ['emojiii:http://a,https://b', { kind: 'emoji', urls: ['http://a', 'https://b'] }],
  ['emojiii:http://x/voice/1', { kind: 'emoji', urls: ['http://x/voice/1'] }],
  ['http://x/voice/1.m4a', { kind: 'voice', url: 'http://x/voice/1.m4a' }],
  ['Hear http://x/voice/1.m4a', { kind: 'text', text: 'Hear http://x/voice/1.m4a' }],
  ['my/voice/is gone', { kind: 'text', text: 'my/voice/is gone' }],
  ['emojiii: are fun', { kind: 'text', text: 'emojiii: are fun' }],
])('%s', (body, comment) => {
  expect(readComment(body)).toEqual(comment)
})

test('sound levels are sent with a decimal point', () => {
  expect(audiowavesOf([42.5, 10, 37.25])).toBe('42.5,10.0,37.25')
  expect(levelsOf(' 42.5,0.0,loud ')).toEqual([42.5, 10, 10])
  expect([levelsOf(), levelsOf('')]).toEqual([[], []])
})

test('an endless comment is shown like the longest one that the app sends', () => {
  expect(levelsOf('50,'.repeat(1e6))).toHaveLength(13)
  expect(readComment(`emojiii:${'http://a,'.repeat(1e5)}`)).toMatchObject({
    urls: Array.from({ length: 5 }, () => 'http://a'),
  })
})
