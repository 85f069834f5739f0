import { isPlace, type LatLng } from '@/platform/map/LatLng'

/** The position of a point or saved place. Undefined if it isn't valid. */
export function positionOf(at: {
  latitude?: number | string
  longitude?: number | string
}): LatLng | undefined {
  const position = { latitude: Number(at.latitude), longitude: Number(at.longitude) }
  return isPlace(position) ? position : undefined
}
