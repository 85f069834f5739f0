/** The person whose profile opens, an adult or a child. Without it, the user's own profile opens. */
export interface ContactDetailArguments {
  token: string
  /** A parent edits the profile of this child. */
  isChildEdit?: boolean
  /** Set if a parent looks at a contact of this child. */
  childToken?: string
  /** No longer a contact, so can't be called as other people met in groups or the feed can. */
  isRemoved?: boolean
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/contactDetailPage': ContactDetailArguments | undefined
    '/childDetailPage': ContactDetailArguments | undefined
  }
}
