/** A device that has just been linked. */
export interface BindSuccessArguments {
  /** The child's. */
  token: string
  imei: string
  model?: string
  username?: string
  /** A watch, or else a phone. */
  isWatch: boolean
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/bindSuccessPage': BindSuccessArguments
  }
}
