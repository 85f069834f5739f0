/** The child and watch whose activity is shown. */
export interface ActivityArguments {
  imei?: string
  /** The child's token. */
  token?: string
  /** The child's weight in kilograms. */
  weight?: string
  watchModel?: string
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/activityPage': ActivityArguments | undefined
  }
}
