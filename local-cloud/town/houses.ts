import { bend, chance, type Point } from './ground'
import { grounds, isInLake, isInside, railway, river } from './plan'
import { grouped, streets, type Street } from './streets'

export interface House {
  street: Street
  number: number
  middle: Point
  corners: Point[]
}

/** All houses along the streets, with odd numbers on the left and even ones on the right. */
export const houses: House[] = [...grouped(streets, ({ name }) => name).values()].flatMap(housesOf)

function housesOf(pieces: Street[]): House[] {
  const houses: House[] = []
  const numbers = { left: 1, right: 2 }
  for (const street of pieces) {
    if (street.kind === 'path') continue
    const { from, to } = street
    const length = Math.hypot(to[0] - from[0], to[1] - from[1])
    const ahead: Point = [(to[0] - from[0]) / length, (to[1] - from[1]) / length]
    for (const side of ['left', 'right'] as const) {
      const turn = side === 'left' ? 1 : -1
      const aside: Point = [-ahead[1] * turn, ahead[0] * turn]
      const at = (along: number, away: number): Point => [
        from[0] + ahead[0] * along + aside[0] * away,
        from[1] + ahead[1] * along + aside[1] * away,
      ]
      for (let along = 30; along < length - 24;) {
        const luck = chance(...at(along, 5))
        const isInRow = street.district === 'Old Town'
        const width = isInRow ? 13 + luck * 8 : 12 + luck * 7
        const depth = isInRow ? 13 + luck * 3 : 10 + chance(...at(along, 7)) * 5
        const away = (street.kind === 'main' ? 13 : 9) + (isInRow ? 0 : luck * 3) + depth / 2
        const middle = at(along + width / 2, away)
        const gap = isInRow ? (luck > 0.8 ? 7 : 0.6) : 4 + chance(...middle) * 7
        along += width + gap
        if (!hasRoom(middle) || along > length - 18) continue
        houses.push({
          street,
          number: numbers[side],
          middle: bend(middle),
          corners: upright(middle, ahead, width, depth),
        })
        numbers[side] += 2
      }
    }
  }
  return houses
}

/** Corners of a rectangle that keeps its right angles where the plan is bent. */
export function upright(middle: Point, ahead: Point, width: number, depth: number): Point[] {
  const [x, y] = bend(middle)
  const [nextX, nextY] = bend([middle[0] + ahead[0], middle[1] + ahead[1]])
  const length = Math.hypot(nextX - x, nextY - y)
  const [dx, dy] = [(nextX - x) / length / 2, (nextY - y) / length / 2]
  const corner = (along: number, away: number): Point => [
    x + dx * along * width - dy * away * depth,
    y + dy * along * width + dx * away * depth,
  ]
  return [corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)]
}

function hasRoom(middle: Point): boolean {
  return (
    Math.abs(middle[0]) > river.halfWidth + 25 &&
    Math.abs(middle[1] - railway.at) > 30 &&
    !isInLake(middle, 25) &&
    !Object.values(grounds).some((plot) => isInside(middle, plot))
  )
}
