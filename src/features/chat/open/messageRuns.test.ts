import { expect, test } from 'vitest'
import { messageOfMap } from '@/platform/messages/ChatMessage'
import { beginsDay, blurbOf } from './messageRuns'

const wrote = (from: string, time = '2026-03-09T12:00') =>
  messageOfMap({ type: 0, from, timestamp: new Date(time).getTime() })

test('consecutive bubbles of one person are joined', () => {
  const talk = ['a', 'b', 'b', 'b', 'a', 'b'].map((from) => wrote(from))
  expect(talk.map((message, at) => blurbOf(message, talk[at - 1], talk[at + 1]))).toEqual([
    'single',
    'first',
    'intermediate',
    'last',
    'single',
    'single',
  ])
})

test.each([
  ['2026-03-09T23:59', '2026-03-10T00:01', true],
  ['2026-03-09T00:01', '2026-03-09T23:59', false],
  // A message from a phone with a slow clock doesn't begin a day.
  ['2026-03-10T00:01', '2026-03-09T23:59', false],
])('after a message of %s, one of %s begins a day: %s', (older, time, expected) => {
  expect(beginsDay(wrote('a', time), wrote('b', older))).toBe(expected)
})
