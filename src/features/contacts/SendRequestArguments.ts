/** The person to send a contact request to, and its sender. */
export interface SendRequestArguments {
  /** The child for whom a parent sends the request. Without it, the sender is the user. */
  requestorToken?: string
  token?: string
  avatar?: string
  name?: string
  username?: string
  /** If undefined, the page asks the server. */
  isAdult?: boolean
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/sendRequestPage': SendRequestArguments
  }
}
