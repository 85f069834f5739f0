import type { Account } from '../../family/Family'
import type { Post } from '../../family/people/Moments'
import type { SignedInRequest } from '../Routes'

type Reader = Pick<SignedInRequest, 'user' | 'cloud'>

export const seenPosts = (reader: Reader) =>
  reader.cloud.family.moments.posts.filter((post) => isSeenBy(reader, post))

/**
 * Users see their own posts, their children's, and those that a contact shares with the role that the
 * contact has given them.
 */
export function isSeenBy(
  { user, cloud: { family } }: Reader,
  { author, widestRole: widest }: Post,
) {
  if (author === user.username || isParentOf(user, family.named(author))) return true
  const isHidden = family.relations.hidden.some(
    ({ by, whom, isForKidsOnly }) =>
      whom === author &&
      ((by === user.username && !isForKidsOnly) || isParentOf(family.named(by), user)),
  )
  const tie = family.relations.tie(author, user.username)
  return !isHidden && tie !== undefined && tie.roleId <= widest
}

export const isParentOf = (user: Account, other: Account) =>
  other.kind === 'child' && other.parents.includes(user.username)
