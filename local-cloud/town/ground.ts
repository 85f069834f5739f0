/** Metres east and north of the town's middle. */
export type Point = [east: number, north: number]

export interface Position {
  latitude: number
  longitude: number
}

/** The town is near the equator, where a degree has the same length in both directions. */
const middle: Position = { latitude: 1.34, longitude: 103.8 }
const metresPerDegree = 111_195

export function toPosition([east, north]: Point): Position {
  return {
    latitude: middle.latitude + north / metresPerDegree,
    longitude: middle.longitude + east / metresPerDegree,
  }
}

export function toPoint({ latitude, longitude }: Position): Point {
  return [
    (longitude - middle.longitude) * metresPerDegree,
    (latitude - middle.latitude) * metresPerDegree,
  ]
}

export function distance(one: Point, other: Point): number {
  const [east, north] = [other[0] - one[0], other[1] - one[1]]
  return Math.sqrt(east * east + north * north)
}

/**
 * The town is planned on a square grid and then bent, so that streets, river and railway curve
 * together. Every planned point goes through here once.
 */
export function bend([u, v]: Point): Point {
  const east = u + 150 * Math.sin(v / 900 + 0.5) + 38 * Math.sin(v / 330)
  const north = v + 120 * Math.sin(u / 950) + 34 * Math.sin(u / 390 + 1)
  return [east * 0.978 - north * 0.208, east * 0.208 + north * 0.978]
}

/** Bends a planned line, with a point at least every 40 metres. */
export function bentLine(...corners: Point[]): Point[] {
  const points = corners.slice(0, 1).map(bend)
  for (let i = 1; i < corners.length; i++) {
    const [from, to] = [corners[i - 1]!, corners[i]!]
    const steps = Math.ceil(distance(from, to) / 40)
    for (let step = 1; step <= steps; step++) {
      const part = step / steps
      points.push(bend([from[0] + (to[0] - from[0]) * part, from[1] + (to[1] - from[1]) * part]))
    }
  }
  return points
}

/** A random number between 0 and 1 that is always the same for the same place. */
export function chance(u: number, v: number, salt = 0): number {
  const value = Math.sin(u * 12.9898 + v * 78.233 + salt * 37.719) * 43_758.5453
  return value - Math.floor(value)
}
