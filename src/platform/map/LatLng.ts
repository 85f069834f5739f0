/** A position on earth. `zoom` is set for a camera; `accuracy` is in metres. */
export interface LatLng {
  latitude: number
  longitude: number
  zoom?: number
  accuracy?: number
}

/** Whether the position is valid. Devices without one send 0 or impossible values. */
export function isPlace<T extends Partial<LatLng>>(at: T): at is T & LatLng {
  const { latitude, longitude } = at
  return !!latitude && !!longitude && Math.abs(latitude) < 90 && Math.abs(longitude) <= 180
}

/** Latitude kept within the poles, longitude from -180 (included) to 180 (excluded). */
export function normalised<T extends LatLng>(position: T): T {
  const { latitude, longitude } = position
  const isWithin = longitude >= -180 && longitude < 180
  return {
    ...position,
    latitude: Math.min(90, Math.max(-90, latitude)),
    longitude: isWithin ? longitude : ((((longitude + 180) % 360) + 360) % 360) - 180,
  }
}
