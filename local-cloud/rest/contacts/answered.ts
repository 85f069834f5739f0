import type { Request } from '../../family/people/Relations'
import { accountOf, spokenFor } from '../accounts'
import { refreshContacts } from '../app/notifications'
import { refuse } from '../Refusal'
import type { SignedInRequest } from '../Routes'

/**
 * Removes the request that the user accepts or rejects, and tells both sides' phones to reload their
 * contacts. The body names the two sides.
 */
export function answered(
  request: SignedInRequest,
  kind: Request['kind'],
  fromKey: string,
  toKey: string,
  child?: string,
) {
  const { body, cloud } = request
  const from = accountOf(cloud.family, body.text(fromKey))
  const to = spokenFor(request, body.text(toKey))
  const asked = cloud.family.relations.take({ kind, from: from.username, to: to.username, child })
  if (!asked) throw refuse('This request is no longer open')
  const children = asked.children.map((child) => child.username)
  refreshContacts(request, from.username, to.username, ...children)
  return { from, to, asked }
}
