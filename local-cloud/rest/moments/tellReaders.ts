import type { Account } from '../../family/Family'
import type { Post } from '../../family/people/Moments'
import type { LocalCloud } from '../../LocalCloud'
import { notify } from '../app/notifications'
import { isSeenBy } from './seenPosts'

/** Notifies everybody else who can see the post. */
export function tellReaders(cloud: LocalCloud, by: Account, post: Post, message: string): void {
  for (const reader of cloud.family.accounts) {
    if (reader === by || !isSeenBy({ user: reader, cloud }, post)) continue
    const news = { from: by.username, to: reader.username, message, post: post.id }
    notify(cloud, { kind: 'post', ...news })
  }
}
