/** Whose page is opened, an adult's or a child's; without it, the user's own. */
export interface ContactDetailArguments {
  token: string
  /** A parent manages the child's own profile. */
  isChildEdit?: boolean
  /** The child in whose name a parent looks at its contact. */
  childToken?: string
  /** Was a contact, and so can't be called like other people from groups or the feed. */
  isRemoved?: boolean
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/contactDetailPage': ContactDetailArguments | undefined
    '/childDetailPage': ContactDetailArguments | undefined
  }
}
