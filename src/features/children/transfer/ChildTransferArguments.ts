/** A parent's request that the user becomes a child's administrator. */
export interface ChildTransferArguments {
  requestorName?: string
  requestorToken?: string
  requestorPhone?: string
  childName?: string
  childAvatar?: string
  requestorAvatar?: string
  childUsername?: string
  childToken?: string
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/acceptChildTransferPage': ChildTransferArguments
  }
  interface RouteResults {
    /** Whether the user accepted. */
    '/acceptChildTransferPage': boolean
  }
}
