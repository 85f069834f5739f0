/** An account elsewhere, on its way through the sign-up. */
export interface LinkAccArguments {
  accountId: string
  accountType: 'G' | 'F'
  name: string
  email: string
  /** Both are empty until the phone number has been asked for. */
  country: string
  phone: string
}

declare module '@/core/routes' {
  interface RouteArguments {
    /** Nothing begins a sign-up, an account elsewhere one that is linked; true a forgotten password. */
    '/mobileAuthPage': LinkAccArguments | true | undefined
  }
}
