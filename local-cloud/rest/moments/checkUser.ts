import type { Fields } from '../Fields'
import { refuse } from '../Refusal'
import type { SignedInRequest } from '../Routes'

/** Requests about moments carry the user's token a second time, in a field whose name differs. */
export function checkUser({ user }: SignedInRequest, fields: Fields, name = 'usertoken'): void {
  if (fields.text(name) !== user.token) throw refuse('You are somebody else')
}
