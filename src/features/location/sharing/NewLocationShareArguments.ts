/** The child whose place others may see. */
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
