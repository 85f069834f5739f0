/** The user's relation with somebody, for the page that changes it. */
export interface EditContactArguments {
  token: string
  /** Under this the contact is known in chats and calls. */
  toUID: string
  alias: string
  role: string
  isFamilyRelated: boolean
  isParent: boolean
  isAdmin: boolean
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/editContactPage': EditContactArguments
  }
  interface RouteResults {
    /** Whether something was saved. */
    '/editContactPage': boolean
  }
}
