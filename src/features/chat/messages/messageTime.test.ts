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
  ['later than an answer from a clock that is ahead', [now + 10_000, now - 5], now + 10_001],
  ['not later than what is dated a day ahead', [now + 86_400_000, now + 7], now + 8],
])('a message takes %s', (_, known, expected) => {
  expect(nextMessageTime(newChat(), undefined, known)).toBe(expected)
})

test('two who write in the same millisecond never meet, and each stays in order', () => {
  const [chatId, me, peer] = ['mia-may-mia', 'mia-may', 'mia']
  const [mine, theirs] = [sideOf(chatId, me, peer), sideOf(chatId, peer, me)]
  const times = [1, 2, 3].map(() => nextMessageTime(chatId, mine))
  expect(times).toEqual([now, now + 2, now + 4])
  expect(nextMessageTime(newChat(), theirs)).toBe(now + 1)
})

test('whoever leaves has seen what is a little ahead, and not what is far ahead', () => {
  expect(timeIn(newChat(), [now + 86_400_000, now + 10_000])).toBe(now + 10_000)
  expect(timeIn(newChat(), [now - 10_000])).toBe(now)
})
