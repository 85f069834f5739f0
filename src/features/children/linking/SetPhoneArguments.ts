/** The device of a child whose phone number is to be set. */
export interface SetPhoneArguments {
  /** The child's. */
  token: string
  imei: string
  /** A watch, or else a phone. */
  isWatch: boolean
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/setPhonePage': SetPhoneArguments
  }
  interface RouteResults {
    /** The number is saved, or there is none. */
    '/setPhonePage': true
  }
}
