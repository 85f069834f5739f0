import type { SafeZoneModel } from '../records/SafeZoneModel'

/** For which watch safe zones are set up, and where the child is now. */
export interface NewSafeZoneArguments {
  imei: string
  avatar?: string
  latitude: number
  longitude: number
  /** The zone that is changed; absent for a new one. */
  model?: SafeZoneModel
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/safeZonePage': NewSafeZoneArguments
  }
}
