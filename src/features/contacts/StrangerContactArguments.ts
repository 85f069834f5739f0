import type { PendingRelativesModel } from './records/PendingRelativesModel'
import type { Relatives } from './records/Relatives'
import type { ContactStatus } from './relationTo'

/** A person who isn't a contact, and which request is open between the two. */
export interface StrangerContactArguments {
  status: ContactStatus
  contact: Relatives
  /** What the person has asked, with "request_received". */
  pendingRequest?: PendingRelativesModel
  /** The child in whose name a parent looks at the person. */
  childToken?: string
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/strangerContactProfilePage': StrangerContactArguments
  }
}
