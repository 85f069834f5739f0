/** The Google or Facebook account with which somebody signs up. */
export interface LinkAccArguments {
  accountId: string
  accountType: 'G' | 'F'
  name: string
  email: string
  /** Both are empty until the phone number is verified. */
  country: string
  phone: string
}

declare module '@/core/routes' {
  interface RouteArguments {
    /**
     * Undefined to sign up, an object to sign up with a Google or Facebook account, true for a
     * forgotten password.
     */
    '/mobileAuthPage': LinkAccArguments | true | undefined
  }
}
