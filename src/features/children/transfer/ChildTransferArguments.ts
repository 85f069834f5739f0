/** Who asks the user to administer which child. */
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
    /** Whether the user administers the child now. */
    '/acceptChildTransferPage': boolean
  }
}
