import type { Point } from './ground'

/** A rectangle on the plan, before it is bent. */
export interface Plot {
  west: number
  east: number
  south: number
  north: number
}

interface Line {
  at: number
  /** A column's names south and north of the middle, or a row's west and east of the river. */
  names: [string, string]
  isMain?: boolean
}

const main = (at: number, name: string): Line => ({ at, names: [name, name], isMain: true })
const line = (at: number, first: string, second = first): Line => ({ at, names: [first, second] })

/** Streets that run along the river, from west to east. */
export const columns: Line[] = [
  line(-1780, 'Hazel Way', 'Thistle Way'),
  line(-1500, 'Badger Lane', 'Plum Lane'),
  line(-1240, 'Cooper Street', 'Juniper Street'),
  line(-1010, 'Lantern Street', 'Heron Street'),
  main(-790, 'Linden Avenue'),
  line(-590, 'Bell Street', 'Maple Street'),
  line(-410, 'Weaver Street', 'Otter Street'),
  line(-250, 'Candle Lane', 'Park Row'),
  line(-95, 'West Quay'),
  line(95, 'East Quay'),
  line(260, 'Ginger Lane', 'Market Street'),
  line(430, 'Tinker Street', 'Copper Street'),
  main(620, 'Lark Avenue'),
  line(820, 'Kite Street', 'Sparrow Street'),
  line(1040, 'Acorn Street', 'Marigold Street'),
  line(1280, 'Pepper Lane', 'Clover Lane'),
  line(1540, 'Fern Way', 'Barley Way'),
  line(1800, 'Quince Way', 'Bramble Way'),
]

/** Streets that run across the river, from south to north. */
export const rows: Line[] = [
  line(-2100, 'Cornflower Way', 'Rye Way'),
  line(-1800, 'Wheelwright Lane', 'Harvest Lane'),
  line(-1520, 'Potter Street', 'Signal Street'),
  line(-1260, 'Anvil Street', 'Whistle Street'),
  main(-1020, 'Station Road'),
  line(-800, 'Button Street', 'Ribbon Street'),
  line(-600, 'Violet Street', 'Thimble Street'),
  main(-420, 'Bridge Street'),
  line(-250, 'Walnut Street', 'Cinnamon Street'),
  line(-90, 'Swan Street', 'Lemon Street'),
  line(80, 'Garden Street', 'Town Hall Street'),
  line(250, 'School Lane', 'Clock Lane'),
  main(430, 'Kingfisher Road'),
  line(630, 'Almond Street', 'Poppy Street'),
  line(850, 'Sunday Street', 'Daisy Street'),
  main(1090, 'Lake Road'),
  line(1350, 'Reed Street', 'Willow Street'),
  line(1630, 'Shore Walk'),
  line(1930, 'Boathouse Lane', 'Heather Lane'),
]

export const river = { halfWidth: 48, footBridges: [80, 1630] }
export const lake = { middle: [-150, 2420] as Point, halfWidth: 1150, halfHeight: 660 }
export const railway = { at: -1140, crossings: [-1240, -790, 620, 1280] }

/** Plots that take up whole blocks. No street runs through them, at most a footpath. */
export const grounds: Record<'park' | 'school' | 'sports' | 'market' | 'clinic', Plot> = {
  park: { west: -590, east: -250, south: 80, north: 430 },
  school: { west: -1010, east: -790, south: 80, north: 250 },
  sports: { west: 820, east: 1280, south: -420, north: -90 },
  market: { west: 95, east: 260, south: 80, north: 250 },
  clinic: { west: 620, east: 820, south: 630, north: 850 },
}

export function isInside([u, v]: Point, { west, east, south, north }: Plot): boolean {
  return u > west && u < east && v > south && v < north
}

export function isInLake([u, v]: Point, margin = 0): boolean {
  const across = (u - lake.middle[0]) / (lake.halfWidth + margin)
  const along = (v - lake.middle[1]) / (lake.halfHeight + margin)
  return across ** 2 + along ** 2 < 1
}

/** Whether a point is in the town, whose edge is a slightly irregular oval. */
export function isInTown([u, v]: Point, margin = 0): boolean {
  const edge = 1 + 0.09 * Math.sin(3 * Math.atan2(v, u) + 1)
  return Math.hypot(u / (1840 + margin), v / (2080 + margin)) < edge
}

export function districtAt([u, v]: Point): string {
  if (v > 960) return 'Lakeside'
  if (v < railway.at) return 'Millfield'
  if (v < -510) return 'Station Quarter'
  if (u < -250) return 'Parkside'
  return u < 720 ? 'Old Town' : 'Orchard Hill'
}
