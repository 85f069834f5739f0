import { Geolocation, type WatchPositionCallback } from '@capacitor/geolocation'
import type { LatLng } from '../map/LatLng'
import { phonePermissions } from '../permissions/PhonePermissions'

export interface Position extends LatLng {
  /** Metres. */
  accuracy: number
}

const PATIENCE = 3000

/** Where a map begins that knows of no better place. */
export const defaultPosition: LatLng = { latitude: 3.1466, longitude: 101.6958 }

/** Where this phone is. */
export const LocationUtils = {
  /** Nothing when the user doesn't allow it, or when the phone can't tell in time. */
  async currentLocation(): Promise<Position | undefined> {
    try {
      const allowed = await allowedReading()
      if (!allowed) return undefined
      const { coords } = await Geolocation.getCurrentPosition({ ...allowed, timeout: PATIENCE })
      const { latitude, longitude, accuracy } = coords
      return { latitude, longitude, accuracy }
    } catch {
      return undefined
    }
  },

  /** Shows no more than the system's own question. */
  async checkPermission(): Promise<boolean> {
    return (await allowedReading()) !== undefined
  },

  /** Tells where the phone is each time it has gone so many metres, until the returned function ends it. */
  follow(metres: number, tell: (position: Position) => void): () => void {
    let last: Position | undefined
    const take: WatchPositionCallback = (reading) => {
      if (!reading) return
      const { latitude, longitude, accuracy } = reading.coords
      const position = { latitude, longitude, accuracy }
      if (last && metresBetween(last, position) < metres) return
      last = position
      tell(position)
    }
    const watch = allowedReading().then(
      (allowed) => allowed && Geolocation.watchPosition(allowed, take),
    )
    return () =>
      void watch.then(async (id) => {
        if (id) await Geolocation.clearWatch({ id })
      })
  },

  /** The phone's own switch for all apps. */
  async isServiceOn(): Promise<boolean> {
    try {
      await Geolocation.checkPermissions()
      return true
    } catch {
      return false
    }
  },
}

/** How the place may be read; nothing when the user doesn't allow it. */
async function allowedReading(): Promise<{ enableHighAccuracy: boolean } | undefined> {
  const permission = 'location'
  let { status } = await phonePermissions.check({ permission })
  if (status === 'denied') ({ status } = await phonePermissions.request({ permission }))
  // Whoever allows only the rough place would be asked for the exact one at each reading.
  if (status === 'granted' || status === 'limited')
    return { enableHighAccuracy: status === 'granted' }
  return undefined
}

/** Good for the short ways that people go between two readings. */
function metresBetween(a: LatLng, b: LatLng): number {
  const perDegree = 111_320
  const eastward = Math.cos((a.latitude * Math.PI) / 180)
  return perDegree * Math.hypot(b.latitude - a.latitude, (b.longitude - a.longitude) * eastward)
}
