import { readdirSync } from 'node:fs'
import { expect, test } from 'vitest'
import { drawingAddress, drawings } from './drawings'
import { isPictureName } from './pictures'

test('every drawing has its file, and every file its name', () => {
  const files = readdirSync('public/assets', { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.svg'))
    .map((file) => `/assets/${file.replaceAll('\\', '/')}`)
  expect(drawings.map(drawingAddress).toSorted()).toEqual(files.toSorted())
})

test.each([
  ['avatar', true],
  ['assets/images/avatar.png', true],
  ['assets/images/toast-info.png', true],
  ['assets/images/img_not_available.jpeg', true],
  ['constructor', false],
  ['https://example.com/avatar.png', false],
  ['', false],
])("%j is one of the app's pictures: %s", (text, expected) => {
  expect(isPictureName(text)).toBe(expected)
})
