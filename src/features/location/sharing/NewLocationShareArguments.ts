/** The child whose location is shared. */
export interface NewLocationShareArguments {
  token: string
  username: string
  name: string
  avatar: string
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/locationSharing': NewLocationShareArguments
  }
}
