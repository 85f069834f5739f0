import type { Setting } from '../family/samples/settings'
import { distance, toPoint, type Position } from '../town/ground'

/** Whether a place lies in a safe zone, whose circle on the map has half its radius. */
export function isWithin({ latitude, longitude, radius }: Setting, position: Position): boolean {
  const middle = { latitude: Number(latitude), longitude: Number(longitude) }
  return distance(toPoint(middle), toPoint(position)) <= Number(radius) / 2
}
