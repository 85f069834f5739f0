/** A device that has just been linked. */
export interface BindSuccessArguments {
  /** The child's token. */
  token: string
  imei: string
  model?: string
  username?: string
  /** Whether it is a watch. Otherwise it is a phone. */
  isWatch: boolean
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/bindSuccessPage': BindSuccessArguments
  }
}
