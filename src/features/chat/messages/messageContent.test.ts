import { expect, test } from 'vitest'
import { decodeContent, encodeContent, readMedia, writeMedia } from './messageContent'

test.each(['', 'Hi', '👩‍👧 \u202eשלום\u202c <script>', 'x'.repeat(10_000), '\ufeffmark'])(
  'an encoded text is decoded unchanged',
  (text) => expect(decodeContent(encodeContent(text))).toBe(text),
)

test.each(['two words', 'a', '/w==', 'SGk', 'S Gk='])(
  '%s isn’t encoded and stays unchanged',
  (text) => expect(decodeContent(text)).toBe(text),
)

test('a video has three parts, and a picture only its address', () => {
  const video = { location: 'http://here/a-b', information: '{"width":1}', name: 'Video-1.mp4' }
  expect(readMedia(writeMedia(video))).toEqual(video)
  expect(decodeContent(writeMedia({ location: 'image-1.jpg' }))).toBe('image-1.jpg')
})
