import type { SafeZoneModel } from '../records/SafeZoneModel'

/** The watch whose safe zones are edited, and the child's position. */
export interface NewSafeZoneArguments {
  imei: string
  avatar?: string
  latitude: number
  longitude: number
  /** The zone to edit. Undefined for a new one. */
  model?: SafeZoneModel
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/safeZonePage': NewSafeZoneArguments
  }
}
