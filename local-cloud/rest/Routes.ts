import type { Account } from '../family/Family'
import type { LocalCloud } from '../LocalCloud'
import type { Fields } from './Fields'
import type { Upload } from './readRequest'

export interface RestRequest {
  cloud: LocalCloud
  /** The address by which the phone reaches the cloud. */
  address: string
  /** The header of this name, unchanged. */
  authorization: string
  query: Fields
  body: Fields
  /** By field name. If a name comes several times, only `uploads` has all its files. */
  files: Record<string, File>
  uploads: Upload[]
  /** The signed-in user. May be undefined only in routes that are `open`. */
  user?: Account
}

export interface SignedInRequest extends RestRequest {
  user: Account
}

type Answer<R> = (request: R) => unknown

/**
 * What a feature's file exports: functions by method and path. What they return becomes the response's
 * "data"; `throw refuse('Wrong code')` refuses the request.
 */
export type Routes = Record<string, Answer<SignedInRequest> | OpenRoute>

export interface OpenRoute {
  open: Answer<RestRequest>
}

/** A route that needs no sign-in. */
export const open = (answer: Answer<RestRequest>): OpenRoute => ({ open: answer })

/** A response with a message, which the app shows as a toast. */
export class Reply {
  constructor(
    readonly message: string,
    readonly data?: unknown,
  ) {}
}
