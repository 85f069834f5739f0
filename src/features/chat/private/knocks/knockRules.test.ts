import { expect, test } from 'vitest'
import { translations } from '@/core/texts/translations'
import { messageOfMap, MessageType } from '@/platform/messages/ChatMessage'
import { KKChatMessage } from '../../messages/KKChatMessage'
import { endOfKnock, remainingTime } from './knockRules'

const HOUR = 3_600_000
const sent = 1_700_000_000_000
const knock = messageOfMap({ type: MessageType.knock_image, timestamp: sent, isDelivered: true })
const unread = { mycontent: '', timestamp_sender: sent + HOUR, isRead: false, isResponded: false }

test.each([
  ['a knock', undefined, sent + 2 * HOUR],
  ['an unopened answer', unread, sent + 2 * HOUR],
  ['an opened answer', { ...unread, isRead: true }, sent + 24 * HOUR],
  ['a pinned answer', { ...unread, isPinned: true }, Infinity],
])('%s expires at the right time', (_, answer, end) => {
  expect(endOfKnock(knock, answer && KKChatMessage.fromJson(answer))).toBe(end)
})

test('an unsent knock doesn’t expire', () => {
  expect(endOfKnock({ ...knock, isDelivered: false })).toBe(Infinity)
})

test('the remaining time is given in hours and minutes', () => {
  translations.add({ en: { hour_and: ' h ', min_left: ' min' } })
  const minutes = [0.5, 65.5, 9 * 60, 22 * 60 + 59]
  expect(minutes.map((left) => remainingTime(left * 60_000))).toEqual([
    '0 h 00 min',
    '1 h 05 min',
    '9 h 00 min',
    '22 h 59 min',
  ])
})
