/** Which watch or phone is followed, and where the map begins. */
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
