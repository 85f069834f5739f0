import type { Relatives } from './records/Relatives'

/** A relation of the user, or of the child in whose name a parent changes it. */
export interface EditContactArguments {
  contact: Relatives
  childToken?: string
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
