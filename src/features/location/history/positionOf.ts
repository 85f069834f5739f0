import type { LatLng } from '@/platform/map/LatLng'

/** Where a point or a tagged place is; nothing when that isn't known. */
export function positionOf(at: {
  latitude?: number | string
  longitude?: number | string
}): LatLng | undefined {
  const [latitude, longitude] = [Number(at.latitude), Number(at.longitude)]
  return latitude && longitude ? { latitude, longitude } : undefined
}
