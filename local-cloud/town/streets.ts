import {
  bentLine,
  chance,
  distance,
  toPoint,
  toPosition,
  type Point,
  type Position,
} from './ground'
import {
  columns,
  districtAt,
  grounds,
  isInLake,
  isInside,
  isInTown,
  railway,
  river,
  rows,
} from './plan'

/** A piece of street from one junction to the next. */
export interface Street {
  name: string
  kind: 'main' | 'street' | 'path'
  district: string
  /** The junctions at both ends, before the plan is bent. */
  from: Point
  to: Point
  line: Point[]
  metres: number
}

export const streets: Street[] = thinnedOut(planned())

const longest = Math.max(...streets.map(({ metres }) => metres))

const streetsAt = grouped(
  streets.flatMap((street) => [
    { junction: String(street.from), street, line: street.line },
    { junction: String(street.to), street, line: street.line.toReversed() },
  ]),
  ({ junction }) => junction,
)

export interface PlaceOnStreet {
  street: Street
  point: Point
  /** Index of the next point of the street's line. */
  next: number
  metresAway: number
}

export function nearestOnStreet(point: Point): PlaceOnStreet {
  const away = streets.map(({ line }) => distance(line[0]!, point))
  const reach = Math.min(...away) + longest
  let nearest: PlaceOnStreet | undefined
  for (const street of streets.filter((_, index) => away[index]! <= reach)) {
    for (let next = 1; next < street.line.length; next++) {
      const onStreet = nearestBetween(street.line[next - 1]!, street.line[next]!, point)
      const metresAway = distance(onStreet, point)
      if (!nearest || metresAway < nearest.metresAway) {
        nearest = { street, point: onStreet, next, metresAway }
      }
    }
  }
  return nearest!
}

/** The shortest way along the streets. */
export function walkingPath(from: Position, to: Position): Position[] {
  const start = nearestOnStreet(toPoint(from))
  const end = nearestOnStreet(toPoint(to))
  const way = start.street === end.street ? alongOneStreet(start, end) : throughTown(start, end)
  return [toPoint(from), ...way, toPoint(to)]
    .filter((point, i, all) => i === 0 || distance(point, all[i - 1]!) > 0.5)
    .map(toPosition)
}

function alongOneStreet(start: PlaceOnStreet, end: PlaceOnStreet): Point[] {
  const { line } = start.street
  return start.next <= end.next
    ? [start.point, ...line.slice(start.next, end.next), end.point]
    : [start.point, ...line.slice(end.next, start.next).toReversed(), end.point]
}

interface Way {
  junction: string
  /** The last piece of this way. The earlier pieces are in `before`. */
  line: Point[]
  before?: Way
  metres: number
  isThere?: boolean
}

/** Finds the shortest way by Dijkstra's algorithm. */
function throughTown(start: PlaceOnStreet, end: PlaceOnStreet): Point[] {
  const { from, to, line } = start.street
  const back = [start.point, ...line.slice(0, start.next).toReversed()]
  const ahead = [start.point, ...line.slice(start.next)]
  const open: Way[] = [
    { junction: String(from), line: back, metres: lengthOf(back) },
    { junction: String(to), line: ahead, metres: lengthOf(ahead) },
  ]
  const visited = new Set<string>()
  while (open.length > 0) {
    const way = open.sort((a, b) => b.metres - a.metres).pop()!
    if (way.isThere) return wholeLine(way)
    if (visited.has(way.junction)) continue
    visited.add(way.junction)
    for (const next of streetsAt.get(way.junction) ?? []) {
      const { street } = next
      const isThere = street === end.street
      const isForward = String(street.from) === way.junction
      const last = isForward ? end.next : street.line.length - end.next
      const piece = isThere ? [...next.line.slice(0, last), end.point] : next.line
      open.push({
        junction: String(isForward ? street.to : street.from),
        line: piece,
        before: way,
        metres: way.metres + (isThere ? lengthOf(piece) : street.metres),
        isThere,
      })
    }
  }
  throw new Error(`No way leads from ${start.street.name} to ${end.street.name}`)
}

function wholeLine({ line, before }: Way): Point[] {
  return before ? [...wholeLine(before), ...line] : line
}

function planned(): Street[] {
  const all: Street[] = []
  const add = (name: string, isMain: boolean, from: Point, to: Point) => {
    const middle: Point = [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2]
    if (![from, to].every((end) => isInTown(end) && !isInLake(end, 40))) return
    const crossesRiver = from[0] < 0 && to[0] > 0
    const isFootBridge = crossesRiver && river.footBridges.includes(from[1])
    if (crossesRiver && !isMain && !isFootBridge) return
    const crossesRailway = from[1] < railway.at && to[1] > railway.at
    if (crossesRailway && !railway.crossings.includes(from[0])) return
    const ground = Object.entries(grounds).find(([, plot]) => isInside(middle, plot))?.[0]
    if (ground && ground !== 'park') return
    const kind = isMain ? 'main' : ground || isFootBridge ? 'path' : 'street'
    const line = bentLine(from, to)
    const metres = lengthOf(line)
    all.push({ name, kind, district: districtAt(middle), from, to, line, metres })
  }
  for (const { at, names, isMain } of columns) {
    for (let i = 1; i < rows.length; i++) {
      const name = names[rows[i]!.at <= 80 ? 0 : 1]
      add(name, !!isMain, [at, rows[i - 1]!.at], [at, rows[i]!.at])
    }
  }
  for (const { at, names, isMain } of rows) {
    for (let i = 1; i < columns.length; i++) {
      const name = names[columns[i]!.at <= 95 ? 0 : 1]
      add(name, !!isMain, [columns[i - 1]!.at, at], [columns[i]!.at, at])
    }
  }
  return all
}

/** Leaves out some streets, so that the blocks differ, but creates no dead ends. */
function thinnedOut(all: Street[]): Street[] {
  const endsAt = new Map<string, number>()
  const count = (street: Street, by: number) => {
    for (const end of [String(street.from), String(street.to)]) {
      endsAt.set(end, (endsAt.get(end) ?? 0) + by)
    }
  }
  all.forEach((street) => count(street, 1))
  const quays = columns.filter(({ names }) => names[0].endsWith('Quay')).map(({ at }) => at)
  return all.filter((street) => {
    const { from, to, kind } = street
    const isQuay = from[0] === to[0] && quays.includes(from[0])
    const hasOtherWays = [from, to].every((end) => endsAt.get(String(end))! > 3)
    if (kind !== 'street' || isQuay || !hasOtherWays || chance(...from, to[0]) > 0.3) return true
    count(street, -1)
    return false
  })
}

function nearestBetween(from: Point, to: Point, point: Point): Point {
  const [across, along] = [to[0] - from[0], to[1] - from[1]]
  const part =
    ((point[0] - from[0]) * across + (point[1] - from[1]) * along) / (across ** 2 + along ** 2)
  const within = Math.min(1, Math.max(0, part))
  return [from[0] + across * within, from[1] + along * within]
}

function lengthOf(line: Point[]): number {
  return line.reduce((sum, point, i) => (i === 0 ? 0 : sum + distance(line[i - 1]!, point)), 0)
}

/** `Map.groupBy`, which Node 20 lacks. */
export function grouped<T>(items: T[], keyOf: (item: T) => string): Map<string, T[]> {
  const groups = new Map<string, T[]>()
  for (const item of items) {
    const group = groups.get(keyOf(item))
    if (group) group.push(item)
    else groups.set(keyOf(item), [item])
  }
  return groups
}
