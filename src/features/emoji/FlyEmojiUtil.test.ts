import { beforeEach, expect, test, vi } from 'vitest'
import type { Emoji } from './Emoji'
import { FlyEmojiUtil, type SendBurst } from './FlyEmojiUtil'

const here = { x: 10, y: 500 }
const heart: Emoji = { id: 1, url: 'heart.lottie' }
const star: Emoji = { id: 2, url: 'star.lottie' }
const send = vi.fn<SendBurst>()
let flying: FlyEmojiUtil

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('navigator', {})
  vi.stubGlobal(
    'Audio',
    class {
      play = async () => {}
    },
  )
  send.mockClear()
  flying = new FlyEmojiUtil()
})

const tap = (emoji: Emoji, times = 1) => {
  for (let time = 0; time < times; time++) flying.onEmojiTap(emoji, here, send)
}
const land = (flights = flying.flyingEmojis.length) => {
  for (let flight = 0; flight < flights; flight++) flying.animationEnded()
}

test('a burst is sent once, a moment after its last emoji has landed', () => {
  tap(heart, 5)
  land()
  vi.advanceTimersByTime(299)
  expect(send).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(send).toHaveBeenCalledExactlyOnceWith(heart, { id: 1, count: 5 })
  expect(flying).toMatchObject({ tapCount: 0, counterHeight: 40, flyingEmojis: [] })
})

test('a tap on another emoji sends the burst of the first', () => {
  tap(heart, 2)
  tap(star)
  expect(send.mock.calls).toEqual([[heart, { id: 1, count: 2 }]])
  expect(flying.tapCount).toBe(1)
  land()
  vi.runAllTimers()
  expect(send.mock.calls[1]).toEqual([star, { id: 2, count: 1 }])
})

test('a tap just before the burst would be sent still counts towards it', () => {
  tap(heart)
  land()
  vi.advanceTimersByTime(200)
  tap(heart)
  vi.advanceTimersByTime(1000)
  expect(send).not.toHaveBeenCalled()
  land()
  vi.runAllTimers()
  expect(send).toHaveBeenCalledExactlyOnceWith(heart, { id: 1, count: 2 })
})

test('closing the page discards an unfinished burst', () => {
  tap(heart, 3)
  land(1)
  flying.hold(heart, here, send)
  flying.end()
  vi.advanceTimersByTime(5000)
  expect(send).not.toHaveBeenCalled()
  expect(flying).toMatchObject({ tapCount: 0, flyingEmojis: [], isLongPressing: false })

  tap(star)
  land()
  vi.runAllTimers()
  expect(send).toHaveBeenCalledExactlyOnceWith(star, { id: 2, count: 1 })
})

test('a held finger repeats the emoji, changes to the next one and skips locked ones', () => {
  flying.hold(heart, here, send)
  vi.advanceTimersByTime(450)
  expect(flying.tapCount).toBe(3)
  flying.hold({ id: 3, islocked: true }, here, send)
  flying.hold(star, here, send)
  vi.advanceTimersByTime(150)
  expect(send.mock.calls).toEqual([[heart, { id: 1, count: 3 }]])
  flying.letGo()
  vi.advanceTimersByTime(1000)
  expect(flying.tapCount).toBe(1)
})

test('the count stops at 999, and its digits at three times their height', () => {
  tap(heart, 1100)
  expect(flying.tapCount).toBe(999)
  expect(flying.flyingEmojis).toHaveLength(999)
  expect(flying.counterHeight).toBe(120)
})
