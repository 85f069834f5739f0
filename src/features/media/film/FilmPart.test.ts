import { expect, test } from 'vitest'
import { mostPictureRate, widthFor } from './FilmPart'

test.each([
  ['a minute in a phone’s usual size', 60, 1920, 1080, 1920],
  ['a minute in 4K', 60, 3840, 2160, 3840],
  ['ten minutes in a phone’s usual size', 600, 1920, 1080, 1279],
  ['ten minutes held upright', 600, 1080, 1920, 719],
])('%s fit into a chat', (_, end, width, height, expected) => {
  const rate = mostPictureRate({ film: new File([], 'film.mp4'), start: 0, end })
  expect(widthFor(rate, { width, height })).toBe(expected)
})
