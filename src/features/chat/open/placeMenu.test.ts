import { expect, test } from 'vitest'
import { placeMenu } from './placeMenu'

const space = { top: 20, bottom: 800, menuHeight: 192, hasReactions: true }

test.each([
  ['where it was', 300, 40, { reactions: 247, picture: 300, height: 40, menu: 345 }],
  ['below the top of the screen', 30, 40, { reactions: 20, picture: 73, height: 40, menu: 118 }],
  ['above its bottom', 750, 40, { reactions: 510, picture: 563, height: 40, menu: 608 }],
  ['cut if it is too tall', -900, 2000, { reactions: 20, picture: 73, height: 530, menu: 608 }],
])('a pressed bubble is shown %s', (_, bubbleTop, bubbleHeight, expected) => {
  expect(placeMenu({ ...space, bubbleTop, bubbleHeight })).toEqual(expected)
})
