import { beforeEach, expect, test } from 'vitest'
import { provide } from '@/core/registry'
import type { NetworkTime } from '@/platform/NetworkTime'
import { nextMessageTime, sideOf, timeIn } from './messageTime'

const now = 1_700_000_000_000
beforeEach(() => provide('NetworkTime', () => ({ now: () => now }) as NetworkTime))

let chats = 0
const newChat = () => `chat ${chats++}`

test.each([
  ['the network’s time', [], now],
  [
    'a time after a reply from a clock that is slightly ahead',
    [now + 10_000, now - 5],
    now + 10_001,
  ],
  ['no time after a message that is dated a day ahead', [now + 86_400_000, now + 7], now + 8],
])('a new message gets %s', (_, known, expected) => {
  expect(nextMessageTime(newChat(), undefined, known)).toBe(expected)
})

test('two people who write in the same millisecond get different times, and each person’s order is kept', () => {
  const [chatId, me, peer] = ['mia-may-mia', 'mia-may', 'mia']
  const [mine, theirs] = [sideOf(chatId, me, peer), sideOf(chatId, peer, me)]
  const times = [1, 2, 3].map(() => nextMessageTime(chatId, mine))
  expect(times).toEqual([now, now + 2, now + 4])
  expect(nextMessageTime(newChat(), theirs)).toBe(now + 1)
})

test('the end of a visit covers messages dated slightly ahead, but not far ahead', () => {
  expect(timeIn(newChat(), [now + 86_400_000, now + 10_000])).toBe(now + 10_000)
  expect(timeIn(newChat(), [now - 10_000])).toBe(now)
})
