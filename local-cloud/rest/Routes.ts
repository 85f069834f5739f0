import type { Account } from '../family/Family'
import type { LocalCloud } from '../LocalCloud'
import type { Fields } from './Fields'
import type { Upload } from './readRequest'

export interface RestRequest {
  cloud: LocalCloud
  /** Under which the phone reaches the cloud. */
  address: string
  /** The header of this name, as it came. */
  authorization: string
  query: Fields
  body: Fields
  /** By name; where a name comes several times, `uploads` has them all. */
  files: Record<string, File>
  uploads: Upload[]
  /** Who is asking; absent only in calls that are open to everybody. */
  user?: Account
}

export interface SignedInRequest extends RestRequest {
  user: Account
}

type Answer<C> = (call: C) => unknown

/**
 * What a feature's file exports: its calls by method and path.
 * What a call returns becomes the reply's "data"; `throw refuse('Wrong code')` says no.
 */
export type Routes = Record<string, Answer<SignedInRequest> | OpenRoute>

export interface OpenRoute {
  open: Answer<RestRequest>
}

/** A call that needs no sign-in. */
export const open = (answer: Answer<RestRequest>): OpenRoute => ({ open: answer })

/** For calls whose reply is more than data: the message shows as a toast. */
export class Reply {
  constructor(
    readonly message: string,
    readonly data?: unknown,
  ) {}
}
