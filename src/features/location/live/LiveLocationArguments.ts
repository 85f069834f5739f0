/** The watch or phone to follow, and the map's initial position. */
export interface LiveLocationArguments {
  imei: string
  latitude: number
  longitude: number
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/liveLocationPage': LiveLocationArguments
  }
}
