import type { Account } from '../family/Family'
import type { Comment, Post } from '../family/Moments'
import type { LocalCloud } from '../LocalCloud'
import { accountOf, nameOf } from './accounts'
import type { Fields } from './Fields'
import { keepMedia, mediaAddress } from './mediaAddress'
import { notify } from './notifications'
import { refuse } from './Refusal'
import { Reply, type Routes, type SignedInCall } from './Routes'

export const moments: Routes = {
  'GET /api/article/feed': (call) => page(call, seenPosts(call)),

  /** Whether there is anything newer. */
  'GET /api/article/checkfeed': (call) =>
    seenPosts(call).some(({ id }) => id > call.query.number('latestid')),

  'GET /api/article/': (call) => {
    const { username } = accountOf(call.cloud.family, call.query.text('usertoken'))
    return page(
      call,
      seenPosts(call).filter(({ author }) => author === username),
    )
  },

  'GET /api/article/detail': (call) => {
    const post = seenPosts(call).find(({ id }) => id === call.query.number('articleid'))
    if (!post) throw refuse('This moment is gone')
    return [postRecord(call, post)]
  },

  'POST /api/article/': async ({ user, body, files, uploads, cloud }) => {
    const { videofiles: video, videothumbnails: thumbnail, collageimage: collage } = files
    const keep = (file: File) => keepMedia(cloud, 'moments', file)
    const pictures = uploads.filter(([name]) => name === 'imagefiles')
    const items: Post['items'] = await Promise.all(
      pictures.map(async ([, file]) => ({ type: 'IMAGE', path: await keep(file) })),
    )
    if (video) {
      const preview = thumbnail && (await keep(thumbnail))
      items.push({ type: 'VIDEO', path: await keep(video), thumbnail: preview })
    }
    if (items.length === 0) throw refuse('A moment needs a picture or a video')
    const post = cloud.family.moments.add({
      author: user.username,
      content: body.text('content', ''),
      widestRole: widestRole(body),
      items,
      collage: collage && (await keep(collage)),
    })
    const message = `${nameOf(user)} has a new moment`
    for (const reader of cloud.family.accounts) {
      if (reader !== user && isSeenBy({ user: reader, cloud }, post))
        notify(cloud, {
          kind: 'post',
          from: user.username,
          to: reader.username,
          message,
          post: post.id,
        })
    }
    return new Reply('Your moment is shared')
  },

  'PUT /api/article/': (call) => {
    const post = ownPost(call, call.body.number('id'))
    post.content = call.body.text('content', post.content)
    if (call.body.has('viewerrole')) post.widestRole = widestRole(call.body)
    return new Reply('The moment has been changed')
  },

  'DELETE /api/article/': (call) => {
    const post = ownPost(call, call.body.number('id'))
    const { moments: feed } = call.cloud.family
    feed.posts = feed.posts.filter((one) => one !== post)
    return new Reply('The moment has been deleted')
  },

  'POST /api/article/comment': async (call) => {
    const { user, body, files, cloud } = call
    const post = seenPosts(call).find(({ id }) => id === body.number('articleid'))
    if (!post) throw refuse('This moment is gone')
    const voice = files.commentfiles
    const text = voice
      ? mediaAddress(cloud, await keepMedia(cloud, 'moments/voice', voice))
      : body.text('commenttext')
    const replyOf = body.has('replyof') ? body.number('replyof') : undefined
    if (replyOf !== undefined && !post.comments.some(({ id }) => id === replyOf))
      throw refuse('This comment is gone')
    const waves = body.text('audiowaves', '')
    cloud.family.moments.comment(post, user.username, text, replyOf, waves)
    return new Reply('Your comment is there')
  },

  'PUT /api/article/comment': ({ user, body, cloud }) => {
    const { comment } = cloud.family.moments.findComment(body.number('commentid')) ?? {}
    if (comment?.author !== user.username) throw refuse('This comment is not yours')
    comment.text = body.text('commenttext')
    return new Reply('The comment has been changed')
  },

  /** By whoever wrote it, or below an own post. */
  'DELETE /api/article/comment': ({ user, body, cloud }) => {
    const found = cloud.family.moments.findComment(body.number('commentid'))
    if (!found || found.post.id !== body.number('articleid')) throw refuse('This comment is gone')
    if (![found.comment.author, found.post.author].includes(user.username))
      throw refuse('This comment is not yours')
    found.remove()
    return new Reply('The comment has been deleted')
  },

  'GET /api/article/reportuser': ({ user, cloud: { family } }) =>
    family.relations.hidden
      .filter(({ by }) => by === user.username)
      .map(({ whom }) => {
        const hidden = family.named(whom)
        return {
          reportbyavatar: user.avatar,
          reportbyname: nameOf(user),
          reportbytoken: user.token,
          reporteduseravatar: hidden.avatar,
          reportedusername: nameOf(hidden),
          reportedusertoken: hidden.token,
        }
      }),

  /** Hides somebody's posts from the children alone, or from the user as well. */
  'POST /api/article/reportuser': (call) => {
    const { user, body, cloud } = call
    const whom = accountOf(cloud.family, body.text('reportuser')).username
    const isForKidsOnly = body.flag('kidonly', false)
    body.flag('adultandkid', false)
    const { relations } = cloud.family
    relations.hidden = relations.hidden.filter(
      (one) => one.by !== user.username || one.whom !== whom,
    )
    relations.hidden.push({ by: user.username, whom, isForKidsOnly })
    return new Reply('These moments are hidden now')
  },

  'DELETE /api/article/reportuser': ({ user, body, cloud: { family } }) => {
    const whom = accountOf(family, body.text('reportuser')).username
    family.relations.hidden = family.relations.hidden.filter(
      (one) => one.by !== user.username || one.whom !== whom,
    )
    return new Reply('These moments are shown again')
  },
}

type Reader = Pick<SignedInCall, 'user' | 'cloud'>

const seenPosts = (reader: Reader) =>
  reader.cloud.family.moments.posts.filter((post) => isSeenBy(reader, post))

/** Own posts, those of the own children, and what contacts share with somebody like the user. */
function isSeenBy({ user, cloud: { family } }: Reader, { author, widestRole: widest }: Post) {
  if (author === user.username || isParentOf(user, family.named(author))) return true
  const isHidden = family.relations.hidden.some(
    ({ by, whom, isForKidsOnly }) =>
      whom === author &&
      ((by === user.username && !isForKidsOnly) || isParentOf(family.named(by), user)),
  )
  const tie = family.relations.tie(author, user.username)
  return !isHidden && tie !== undefined && tie.roleId <= widest
}

const isParentOf = (user: Account, other: Account) =>
  other.kind === 'child' && other.parents.includes(user.username)

/** By the user, or by a child whom the user administers. */
function ownPost({ user, cloud: { family } }: SignedInCall, id: number): Post {
  const post = family.moments.post(id)
  if (!post) throw refuse('This moment is gone')
  const author = family.named(post.author)
  if (author !== user && !(author.kind === 'child' && author.admin === user.username))
    throw refuse('This moment is not yours')
  return post
}

function page(call: SignedInCall, posts: Post[]) {
  const size = call.query.number('pagesize', 10)
  const start = (call.query.number('pagenum', 1) - 1) * size
  return posts.slice(start, start + size).map((post) => postRecord(call, post))
}

const widestRole = (body: Fields) => Math.max(...body.text('viewerrole').split(',').map(Number))

function postRecord({ user, cloud }: SignedInCall, post: Post) {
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
    content: post.content,
    ...by,
    topcomments: post.comments.map((comment) => ({
      ...commentRecord(cloud, user, comment),
      replies: comment.replies.map((reply) => commentRecord(cloud, user, reply)),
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
  comment: comment.text,
  countcomment: comment.replies.length,
  countlikes: 0,
  likedbyme: false,
  audiowaves: comment.audiowaves,
})

/** Who wrote it and when, as posts and comments both say it. */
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
