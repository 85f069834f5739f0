import type { Fields } from '../Fields'
import { refuse } from '../Refusal'
import type { SignedInRequest } from '../Routes'

/** Requests about moments also contain the user's token, under different names. */
export function checkUser({ user }: SignedInRequest, fields: Fields, name = 'usertoken'): void {
  if (fields.text(name) !== user.token) throw refuse(`"${name}" is not your own`)
}
