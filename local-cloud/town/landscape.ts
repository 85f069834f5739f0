import { bend, bentLine, chance, distance, toPosition, type Point } from './ground'
import { houses, upright } from './houses'
import {
  columns,
  grounds,
  isInLake,
  isInside,
  isInTown,
  lake,
  railway,
  river,
  rows,
  type Plot,
} from './plan'
import { places } from './places'
import { grouped, streets } from './streets'
import type { Feature, FeatureCollection, Geometry } from 'geojson'

type Facts = Record<string, string | number>

const coordinate = (point: Point) => {
  const { latitude, longitude } = toPosition(point)
  return [Number(longitude.toFixed(6)), Number(latitude.toFixed(6))]
}
const feature = (kind: string, geometry: Geometry, facts: Facts = {}): Feature => ({
  type: 'Feature',
  properties: { kind, ...facts },
  geometry,
})
const area = (kind: string, outline: Point[], facts?: Facts) =>
  feature(
    kind,
    { type: 'Polygon', coordinates: [[...outline, outline[0]!].map(coordinate)] },
    facts,
  )
const way = (kind: string, line: Point[], facts?: Facts) =>
  feature(kind, { type: 'LineString', coordinates: line.map(coordinate) }, facts)
const spot = (kind: string, point: Point, facts?: Facts) =>
  feature(kind, { type: 'Point', coordinates: coordinate(point) }, facts)

/** Everything on the map of the town, each feature with its `kind`. */
export function landscape(): FeatureCollection {
  return {
    type: 'FeatureCollection',
    features: [
      ...countryside(),
      area(
        'town',
        round((angle) => townEdge(angle, 60)),
      ),
      ...gardens(),
      ...parkAndGrounds(),
      ...water(),
      ...roads(),
      ...houses.map(({ corners, number }) => area('house', corners, { number })),
      ...trees(),
      ...labels(),
    ],
  }
}

function round(at: (angle: number) => Point, steps = 96): Point[] {
  return Array.from({ length: steps }, (_, i) => bend(at((i / steps) * 2 * Math.PI)))
}

function oval([u, v]: Point, halfWidth: number, halfHeight: number, wave = 0): Point[] {
  return round((angle) => {
    const reach = 1 + wave * Math.sin(3 * angle + u) + wave * 0.6 * Math.sin(5 * angle + v)
    return [u + Math.cos(angle) * halfWidth * reach, v + Math.sin(angle) * halfHeight * reach]
  })
}

function townEdge(angle: number, margin: number): Point {
  const reach = Array.from({ length: 60 }, (_, i) => 1400 + i * 20).find(
    (metres) => !isInTown([Math.cos(angle) * metres, Math.sin(angle) * metres], margin),
  )!
  return [Math.cos(angle) * reach, Math.sin(angle) * reach]
}

/** A plot with round corners, `inset` metres smaller on each side. */
function plotOutline({ west, east, south, north }: Plot, inset: number, radius = 24): Point[] {
  const [left, right] = [west + inset, east - inset]
  const [bottom, top] = [south + inset, north - inset]
  const corner = (u: number, v: number, start: number): Point[] =>
    [0, 1, 2, 3, 4].map((i) => {
      const angle = ((start + i / 4) * Math.PI) / 2
      return [u + Math.cos(angle) * radius, v + Math.sin(angle) * radius]
    })
  const corners = [
    ...corner(right - radius, top - radius, 0),
    ...corner(left + radius, top - radius, 1),
    ...corner(left + radius, bottom + radius, 2),
    ...corner(right - radius, bottom + radius, 3),
  ]
  return bentLine(...corners, corners[0]!).slice(0, -1)
}

function countryside(): Feature[] {
  const features: Feature[] = []
  const size = 560
  for (let u = -7840; u < 7840; u += size) {
    for (let v = -9520; v < 9520; v += size) {
      const middle: Point = [u + size / 2, v + size / 2]
      if (isInTown(middle, 330) || isInLake(middle, 330)) continue
      const luck = chance(Math.round(u / size / 2), Math.round(v / size / 2), 3)
      const kind = luck < 0.34 ? 'forest' : chance(u, v) < 0.55 ? 'field' : 'meadow'
      const isForest = kind === 'forest'
      const outline = isForest
        ? oval(middle, size * 0.76, size * 0.76, 0.05)
        : plotOutline({ west: u, east: u + size, south: v, north: v + size }, 9, 30)
      features.push(area(kind, outline))
    }
  }
  return features
}

/** The gardens behind the houses. Where a street was left out, two gardens are joined. */
function gardens(): Feature[] {
  const built = new Set(streets.map(({ from, to }) => `${String(from)} ${String(to)}`))
  const features: Feature[] = []
  const add = (west: number, east: number, south: number, north: number, radius: number) => {
    const middle: Point = [(west + east) / 2, (south + north) / 2]
    const isRailway = south < railway.at && north > railway.at
    const isTaken = Object.values(grounds).some((ground) => isInside(middle, ground))
    const isFree = isInTown(middle, -120) && !isInLake(middle, 120) && Math.abs(middle[0]) > 100
    if (!isFree || isTaken || isRailway) return
    features.push(area('garden', plotOutline({ west, east, south, north }, 31, radius)))
  }
  for (let i = 1; i < columns.length; i++) {
    for (let j = 1; j < rows.length; j++) {
      const [west, east] = [columns[i - 1]!.at, columns[i]!.at]
      const [south, north] = [rows[j - 1]!.at, rows[j]!.at]
      add(west, east, south, north, 14)
      if (!built.has(`${east},${south} ${east},${north}`))
        add(east - 76, east + 76, south, north, 1)
      if (!built.has(`${west},${north} ${east},${north}`))
        add(west, east, north - 76, north + 76, 1)
    }
  }
  return features
}

function parkAndGrounds(): Feature[] {
  const { park, school, sports, market, clinic } = grounds
  const pitch = (u: number, v: number, width: number, height: number) => [
    area('pitch', upright([u, v], [1, 0], width, height)),
    way('pitch-line', closed(upright([u, v], [1, 0], width - 6, height - 6))),
    way('pitch-line', [bend([u, v - height / 2 + 3]), bend([u, v + height / 2 - 3])]),
    way('pitch-line', closed(oval([u, v], height / 8, height / 8))),
  ]
  const building = (u: number, v: number, width: number, height: number) =>
    area('building', upright([u, v], [1, 0], width, height))
  const shore = Array.from({ length: 40 }, (_, i): Point => {
    const angle = Math.PI * (1.08 + (i / 39) * 0.84)
    return [
      lake.middle[0] + Math.cos(angle) * (lake.halfWidth + 55),
      lake.middle[1] + Math.sin(angle) * (lake.halfHeight + 55),
    ]
  })
  return [
    area('park', [...shore, lake.middle].map(bend)),
    area('sand', oval([560, 1830], 170, 46, 0.04)),
    area('park', plotOutline(park, 9)),
    area('water', oval([-505, 165], 46, 34, 0.09)),
    area('sand', oval([-330, 165], 26, 18, 0.05)),
    area('school', plotOutline(school, 9)),
    building(-935, 205, 90, 20),
    building(-972, 165, 18, 62),
    building(-830, 207, 44, 26),
    ...pitch(-860, 130, 74, 44),
    area('park', plotOutline(sports, 9)),
    area('track', oval([960, -235], 92, 58)),
    ...pitch(960, -235, 104, 66),
    ...pitch(960, -355, 100, 62),
    ...pitch(1110, -130, 40, 22),
    ...pitch(1165, -130, 40, 22),
    ...pitch(1220, -130, 40, 22),
    building(1190, -290, 84, 40),
    area('pool', upright([1185, -225], [1, 0], 50, 21)),
    area('pool', upright([1235, -228], [1, 0], 18, 14)),
    area('square', plotOutline(market, 8, 10)),
    building(178, 218, 74, 24),
    building(130, 130, 20, 44),
    building(130, 160, 30, 14),
    area('care', plotOutline(clinic, 9)),
    building(720, 765, 110, 24),
    building(690, 725, 20, 66),
    building(752, 725, 20, 66),
    building(345, railway.at + 34, 96, 17),
  ]
}

const closed = (outline: Point[]) => [...outline, outline[0]!]

function water(): Feature[] {
  const { halfWidth } = river
  const banks = [
    ...bentLine([-halfWidth, -9500], [-halfWidth, lake.middle[1]]),
    ...bentLine([halfWidth, lake.middle[1]], [halfWidth, -9500]),
  ]
  return [
    area('water', banks),
    area('water', oval(lake.middle, lake.halfWidth, lake.halfHeight, 0.035)),
    area('island', oval([-420, 2560], 130, 70, 0.08)),
    way('water-name', bentLine([0, -6000], [0, 1500]), { name: 'Wren' }),
  ]
}

function roads(): Feature[] {
  const inTown = [...grouped(streets, ({ name, kind }) => `${name} ${kind}`).values()].flatMap(
    (pieces) =>
      joined(pieces.map(({ line }) => line)).map((line) =>
        way(pieces[0]!.kind, line, { name: pieces[0]!.name }),
      ),
  )
  const outwards = [...columns, ...rows].filter(({ isMain }) => isMain)
  const countryRoads = outwards.flatMap(({ at, names: [name] }) => {
    const isColumn = columns.some((column) => column.names[0] === name)
    return [-1, 1].flatMap((direction) => {
      const ends = streets
        .filter((street) => street.name === name)
        .flatMap(({ from, to }) => [from, to])
        .map(([u, v]) => (isColumn ? v : u) * direction)
      const end = Math.max(...ends) * direction
      const far = 9000 * direction
      const line = isColumn ? bentLine([at, end], [at, far]) : bentLine([end, at], [far, at])
      const isWet = isColumn && direction > 0 && isInLake([at, lake.middle[1]], 60)
      return isWet ? [] : [way('main', line, { name })]
    })
  })
  return [
    ...inTown,
    ...countryRoads,
    way('railway', bentLine([-9000, railway.at], [9000, railway.at])),
    way('railway', bentLine([180, railway.at + 9], [520, railway.at + 9])),
  ]
}

/** Joins consecutive pieces of a street into one line, so that its name fits. */
function joined(lines: Point[][]): Point[][] {
  const result: Point[][] = []
  for (const line of lines) {
    const before = result.at(-1)
    if (before && distance(before.at(-1)!, line[0]!) < 1) before.push(...line.slice(1))
    else result.push([...line])
  }
  return result
}

function trees(): Feature[] {
  const { park, sports } = grounds
  const features: Feature[] = []
  const plant = (u: number, v: number) => {
    const shifted: Point = [u + chance(u, v, 1) * 12, v + chance(u, v, 2) * 12]
    features.push(spot('tree', bend(shifted), { size: 2.5 + chance(u, v, 4) * 2.5 }))
  }
  for (let u = park.west + 16; u < park.east - 24; u += 17) {
    for (let v = park.south + 16; v < park.north - 24; v += 17) {
      const isOpen =
        Math.hypot(u + 505, v - 165) < 62 ||
        Math.hypot(u + 330, v - 165) < 48 ||
        Math.abs(u + 416) < 10 ||
        Math.abs(v - 244) < 10
      if (!isOpen && chance(u, v, 5) < 0.5) plant(u, v)
    }
  }
  for (let u = sports.west + 14; u < sports.east - 14; u += 16) plant(u, sports.north - 24)
  for (const { at: east } of columns) {
    for (const { at: north } of rows) {
      if (!isInTown([east, north], -200) || isInLake([east, north], 200)) continue
      for (let i = 0; i < 7; i++) {
        const [u, v] = [
          east + 42 + chance(east, north, i) * 90,
          north + 42 + chance(north, east, i) * 70,
        ]
        const isTaken = Object.values(grounds).some((ground) => isInside([u, v], ground))
        const isAtStreet =
          columns.some(({ at }) => Math.abs(at - u) < 34) ||
          rows.some(({ at }) => Math.abs(at - v) < 34)
        if (!isTaken && !isAtStreet && Math.abs(u) > 95 && Math.abs(v - railway.at) > 40)
          plant(u, v)
      }
    }
  }
  for (let v = -1900; v < 1600; v += 19) {
    if (rows.some(({ at }) => Math.abs(at - v) < 20)) continue
    for (const u of [-76, 64]) plant(u, v)
  }
  return features
}

function labels(): Feature[] {
  const districts: Record<string, Point> = {
    'Old Town': [300, -30],
    Lakeside: [150, 1230],
    Parkside: [-1000, -120],
    'Orchard Hill': [1300, 330],
    'Station Quarter': [-150, -760],
    Millfield: [-150, -1560],
  }
  const villages: Record<string, Point> = {
    'Upper Wren': [-1900, -4300],
    Thistledown: [3500, 1300],
    'Little Heron': [-3700, 900],
    'Barley Cross': [1500, -3900],
    Northshore: [300, 4300],
  }
  return [
    spot('town-name', bend([0, 200]), { name: 'Larkmere' }),
    spot('lake-name', bend([120, 2420]), { name: 'Lake Lark' }),
    ...Object.entries(districts).map(([name, at]) => spot('district', bend(at), { name })),
    ...Object.entries(villages).map(([name, at]) => spot('village', bend(at), { name })),
    ...Object.values(places)
      .filter(({ kind }) => kind !== 'home')
      .map(({ name, kind, latitude, longitude }) =>
        feature('place', { type: 'Point', coordinates: [longitude, latitude] }, { name, of: kind }),
      ),
  ]
}
