import { expect, test } from 'vitest'
import { stepAside, type Disc } from './stepAside'

const radius = 28
const at = (x: number, y = 0): Disc => ({ x, y, radius })

/** The smallest distance between two discs after they have moved. */
const closest = (discs: Disc[]) => {
  const moves = stepAside(discs)
  const places = discs.map(({ x, y }, index) => [x + moves[index]!.x, y + moves[index]!.y] as const)
  const gaps = places.flatMap(([x, y], index) =>
    places.slice(index + 1).map(([x2, y2]) => Math.hypot(x2 - x, y2 - y)),
  )
  return Math.min(...gaps)
}

test('two discs at one point move side by side, and those with room stay', () => {
  const [one, other, far] = stepAside([at(0), at(0), at(100)])
  expect(one).toEqual({ x: expect.closeTo(-28, 0) as number, y: expect.closeTo(0) as number })
  expect(other).toEqual({ x: expect.closeTo(28, 0) as number, y: expect.closeTo(0) as number })
  expect(far).toEqual({ x: 0, y: 0 })
})

test.each([
  ['a whole family at one spot', Array.from({ length: 8 }, () => at(0))],
  ['in one house', [at(0), at(9, 4), at(-3, 12), at(30, 0)]],
  ['in a row', [at(0), at(40), at(80), at(120)]],
])('%s, none covers another', (_, discs) => {
  expect(closest(discs)).toBeGreaterThan(2 * radius - 2)
})

test('a fixed disc stays, and the others move away', () => {
  const [fixed, other] = stepAside([{ ...at(0), isFixed: true }, at(5)])
  expect(fixed).toEqual({ x: 0, y: 0 })
  expect(other!.x).toBeGreaterThan(48)
})
