import type { Fields } from '../Fields'
import { refuse } from '../Refusal'
import type { SignedInRequest } from '../Routes'

/** The calls of the feed say once more who asks, each under a name of its own. */
export function checkUser({ user }: SignedInRequest, fields: Fields, name = 'usertoken'): void {
  if (fields.text(name) !== user.token) throw refuse('You are somebody else')
}
