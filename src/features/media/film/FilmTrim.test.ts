import { expect, test } from 'vitest'
import { FilmTrim, type TrimPart } from './FilmTrim'

test.each<[length: number, moves: [TrimPart, number][], expected: [number, number]]>([
  [30, [], [0, 30]],
  [900, [], [0, 600]],
  [900, [['end', 700]], [0, 600]],
  [900, [['whole', 500]], [300, 900]],
  [900, [['whole', -5]], [0, 600]],
  [
    900,
    [
      ['start', 100],
      ['end', 950],
      ['start', 50],
    ],
    [100, 700],
  ],
  [30, [['start', 40]], [29.9, 30]],
  [
    30,
    [
      ['start', 12],
      ['end', 3],
    ],
    [12, 12.1],
  ],
  [0.05, [['start', 1]], [0, 0.05]],
])('in a video of %f seconds, the moves %j choose %j', (length, moves, [start, end]) => {
  const trim = new FilmTrim(length)
  for (const [part, time] of moves) trim.move(part, time)
  expect(trim.start).toBeCloseTo(start)
  expect(trim.end).toBeCloseTo(end)
})
