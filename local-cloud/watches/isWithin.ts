import type { Setting } from '../family/samples/settings'
import { distance, toPoint, type Position } from '../town/ground'

/** Whether a position is in a safe zone. As on the app's map, the circle has half of `radius`. */
export function isWithin({ latitude, longitude, radius }: Setting, position: Position): boolean {
  const middle = { latitude: Number(latitude), longitude: Number(longitude) }
  return distance(toPoint(middle), toPoint(position)) <= Number(radius) / 2
}
