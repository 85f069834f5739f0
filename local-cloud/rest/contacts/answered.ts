import type { Request } from '../../family/people/Relations'
import { accountOf, spokenFor } from '../accounts'
import { refreshContacts } from '../app/notifications'
import { refuse } from '../Refusal'
import type { SignedInRequest } from '../Routes'

/** Takes the request that the user answers; the body names its two sides, whose phones then follow. */
export function answered(
  call: SignedInRequest,
  kind: Request['kind'],
  fromKey: string,
  toKey: string,
  child?: string,
) {
  const { body, cloud } = call
  const from = accountOf(cloud.family, body.text(fromKey))
  const to = spokenFor(call, body.text(toKey))
  const asked = { kind, from: from.username, to: to.username, child }
  const request = cloud.family.relations.take(asked)
  if (!request) throw refuse('This request is no longer open')
  const children = request.children.map((child) => child.username)
  refreshContacts(call, from.username, to.username, ...children)
  return { from, to, request }
}
