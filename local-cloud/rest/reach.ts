import type { Child } from '../family/people/Child'
import type { Watch } from '../family/people/Watch'
import { refuse } from './Refusal'
import type { SignedInRequest } from './Routes'

type Asking = Pick<SignedInRequest, 'user' | 'cloud'>

/** A child that the user may see. Refuses all others. */
export function seenChild({ user, cloud }: Asking, token: string): Child {
  const child = cloud.family.childrenOf(user).find((one) => one.token === token)
  if (!child) throw refuse('Unknown child')
  return child
}

/** A child of the user. Refuses all others. */
export function ownChild(asking: Asking, token: string): Child {
  const child = seenChild(asking, token)
  if (!child.parents.includes(asking.user.username)) throw refuse('Only parents can do this')
  return child
}

/** The watch of a child that the user may see. */
export function seenWatch({ user, cloud }: Asking, imei: string): Watch {
  const watches = cloud.family.childrenOf(user).flatMap((child) => child.watches)
  const watch = watches.find((one) => one.imei === imei)
  if (!watch) throw refuse('Unknown watch')
  return watch
}

/** A watch that the user, as a parent, may change. */
export function ownWatch(asking: Asking, imei: string): Watch {
  const watch = seenWatch(asking, imei)
  ownChild(asking, asking.cloud.family.childWith(imei)!.token)
  return watch
}
