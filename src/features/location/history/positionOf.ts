import { isPlace, type LatLng } from '@/platform/map/LatLng'

/** Where a point or a tagged place is; nothing when that isn't known. */
export function positionOf(at: {
  latitude?: number | string
  longitude?: number | string
}): LatLng | undefined {
  const position = { latitude: Number(at.latitude), longitude: Number(at.longitude) }
  return isPlace(position) ? position : undefined
}
