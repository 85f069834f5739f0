import { beforeEach, expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import type { NetworkTime } from '@/platform/NetworkTime'
import { nextMessageTime, sideOf, timeIn } from './messageTime'

const now = 1_700_000_000_000
beforeEach(() => provide('NetworkTime', () => ({ now: () => now }) as NetworkTime))

let chats = 0
const newChat = () => `chat ${chats++}`

test.each([
  ['the network’s time', [], now],
  ['no time after a message that is dated a day ahead', [now + 86_400_000, now - 7], now],
])('a new message gets %s', (_, known, expected) => {
  expect(nextMessageTime(newChat(), undefined, known)).toBe(expected)
})

test('after a message that is dated ahead, two phones of one account choose different times', () => {
  vi.spyOn(Math, 'random').mockReturnValueOnce(0.2).mockReturnValueOnce(0.7)
  const known = [now + 10_000, now - 5]
  const write = (chatId: string) => nextMessageTime(chatId, undefined, known)
  const [one, other] = [newChat(), newChat()]
  const times = [write(one), write(other)]
  expect(times).toEqual([now + 10_201, now + 10_701])
  // Many messages in a row must not drift further ahead.
  expect([write(one), write(one)]).toEqual([now + 10_202, now + 10_203])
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
