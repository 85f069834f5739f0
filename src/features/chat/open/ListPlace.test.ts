import { expect, test } from 'vitest'
import { ListPlace } from './ListPlace'

test.each<[string, number, number, boolean]>([
  ['is at its end', 1000, 1000, true],
  ['is scrolled up a little', 970, 1000, false],
  ['is scrolled up while a row grows', 970, 1040, false],
  ['moves by itself as it shrinks', 960, 960, true],
  ['gets a new message below', 1000, 1060, true],
])('a list that %s', (_, scrollTop, scrollHeight, isAtEnd) => {
  const place = new ListPlace()
  const see = (list: object) => place.see({ clientHeight: 0, ...list } as HTMLElement)
  see({ scrollTop: 1000, scrollHeight: 1000 })
  see({ scrollTop, scrollHeight })
  expect(place.isAtEnd).toBe(isAtEnd)
})
