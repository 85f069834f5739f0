/** Who is asked to become a contact, and by whom. */
export interface SendRequestArguments {
  /** Without it the user asks, not one of the children. */
  requestorToken?: string
  token?: string
  avatar?: string
  name?: string
  username?: string
  /** Where it isn't known, the server is asked. */
  isAdult?: boolean
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/sendRequestPage': SendRequestArguments
  }
}
