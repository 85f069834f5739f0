/** The child whose history is shown. */
export interface LocationHistoryArguments {
  /** The child's token. */
  token: string
  name: string
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/locationHistory': LocationHistoryArguments
  }
}
