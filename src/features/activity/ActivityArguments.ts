/** Whose watch has measured what is shown. */
export interface ActivityArguments {
  imei?: string
  /** The child's. */
  token?: string
  /** Kilograms. */
  weight?: string
  watchModel?: string
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/activityPage': ActivityArguments | undefined
  }
}
