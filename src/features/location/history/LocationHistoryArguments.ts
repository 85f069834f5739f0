/** Whose days are looked at. */
export interface LocationHistoryArguments {
  /** The child's. */
  token: string
  name: string
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/locationHistory': LocationHistoryArguments
  }
}
