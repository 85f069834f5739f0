import type { Account } from '../../family/Family'
import type { Comment, Post, Words } from '../../family/people/Moments'
import type { LocalCloud } from '../../LocalCloud'
import { nameOf } from '../accounts'
import { mediaAddress } from '../mediaAddress'
import type { SignedInRequest } from '../Routes'
import { isParentOf } from './seenPosts'

export function postRecord({ user, cloud }: SignedInRequest, post: Post) {
  const { family } = cloud
  const author = family.named(post.author)
  const { token, usertype, createddate, ...by } = writer(cloud, user, post)
  const all = post.comments.flatMap((comment) => [comment, ...comment.replies])
  return {
    id: post.id,
    creatortoken: token,
    creatortype: usertype,
    createddate,
    viewrole: Array.from({ length: post.widestRole }, (_, index) => index + 1).join(','),
    imagefile: post.items.map(({ path }) => mediaAddress(cloud, path)),
    content: written(cloud, post.content),
    ...by,
    topcomments: post.comments.map((comment) => ({
      ...commentRecord(cloud, user, comment),
      // Left out if empty, since the app draws an empty list as a box.
      ...(comment.replies.length > 0 && {
        replies: comment.replies.map((reply) => commentRecord(cloud, user, reply)),
      }),
    })),
    likes: 0,
    comments: all.length,
    mypost: author === user,
    mykidspost: isParentOf(user, author),
    myadminkidpost: author.kind === 'child' && author.admin === user.username,
    likedbyme: false,
    collageimage: post.collage && mediaAddress(cloud, post.collage),
    postitem: post.items.map(({ type, path, thumbnail }) => ({
      itemtype: type,
      itemurl: mediaAddress(cloud, path),
      itemthumbnail: thumbnail ? mediaAddress(cloud, thumbnail) : '',
    })),
  }
}

const commentRecord = (cloud: LocalCloud, user: Account, comment: Comment) => ({
  id: comment.id,
  ...writer(cloud, user, comment),
  comment: written(cloud, comment.text),
  countcomment: comment.replies.length,
  countlikes: 0,
  likedbyme: false,
  audiowaves: comment.audiowaves,
})

/** Texts, emoji and voice clips are all sent as text. */
function written(cloud: LocalCloud, words: Words): string {
  if (typeof words === 'string') return words
  if ('voice' in words) return mediaAddress(cloud, words.voice)
  return `emojiii:${words.emoji.map((path) => mediaAddress(cloud, path)).join()}`
}

/** Author and time, in the format that posts and comments share. */
function writer(cloud: LocalCloud, user: Account, { author, at }: Post | Comment) {
  const account = cloud.family.named(author)
  return {
    token: account.token,
    usertype: account.kind === 'adult' ? 'PARENT' : 'KID',
    createddate: at.toISOString(),
    avatar: account.avatar,
    username: author,
    name: nameOf(account),
    alias: cloud.family.relations.tie(user.username, author)?.alias ?? '',
  }
}
