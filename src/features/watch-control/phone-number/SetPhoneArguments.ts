/** The child's device whose phone number is entered. */
export interface SetPhoneArguments {
  /** The child's token. */
  token: string
  imei: string
  /** Whether it is a watch. Otherwise it is a phone. */
  isWatch: boolean
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/setPhonePage': SetPhoneArguments
  }
  interface RouteResults {
    /** The number was saved or skipped. Undefined if the user went back. */
    '/setPhonePage': true
  }
}
