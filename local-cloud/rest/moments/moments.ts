import type { Post } from '../../family/people/Moments'
import { accountOf, nameOf } from '../accounts'
import type { Fields } from '../Fields'
import { keepMedia } from '../mediaAddress'
import { refuse } from '../Refusal'
import { Reply, type Routes, type SignedInRequest } from '../Routes'
import { checkUser } from './checkUser'
import { postRecord } from './postRecord'
import { isParentOf, seenPosts } from './seenPosts'
import { tellReaders } from './tellReaders'

export const moments: Routes = {
  'GET /api/article/feed': (call) => {
    checkUser(call, call.query)
    return page(call, seenPosts(call))
  },

  /** Whether there is anything newer. */
  'GET /api/article/checkfeed': (call) => {
    checkUser(call, call.query)
    const latest = call.query.number('latestid')
    return seenPosts(call).some(({ id }) => id > latest)
  },

  'GET /api/article/': (call) => {
    checkUser(call, call.query, 'accessedby')
    const { username } = accountOf(call.cloud.family, call.query.text('usertoken'))
    return page(
      call,
      seenPosts(call).filter(({ author }) => author === username),
    )
  },

  'GET /api/article/detail': (call) => {
    checkUser(call, call.query)
    const post = seenPosts(call).find(({ id }) => id === call.query.number('articleid'))
    if (!post) throw refuse('This moment is gone')
    return [postRecord(call, post)]
  },

  'POST /api/article/': async (call) => {
    const { user, body, files, uploads, cloud } = call
    checkUser(call, body)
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
    tellReaders(cloud, user, post, `${nameOf(user)} has a new moment`)
    return new Reply('Your moment is shared')
  },

  'PUT /api/article/': (call) => {
    const post = ownPost(call, call.body.number('id'))
    if (call.body.has('content')) post.content = call.body.text('content')
    if (call.body.has('viewerrole')) post.widestRole = widestRole(call.body)
    return new Reply('The moment has been changed')
  },

  'DELETE /api/article/': (call) => {
    const post = ownPost(call, call.body.number('id'))
    const { moments: feed } = call.cloud.family
    feed.posts = feed.posts.filter((one) => one !== post)
    return new Reply('The moment has been deleted')
  },
}

/** By the user, or by a child of the user. */
function ownPost({ user, cloud: { family } }: SignedInRequest, id: number): Post {
  const post = family.moments.post(id)
  if (!post) throw refuse('This moment is gone')
  const author = family.named(post.author)
  if (author !== user && !isParentOf(user, author)) throw refuse('This moment is not yours')
  return post
}

function page(call: SignedInRequest, posts: Post[]) {
  const size = call.query.number('pagesize', 10)
  const start = (call.query.number('pagenum', 1) - 1) * size
  return posts.slice(start, start + size).map((post) => postRecord(call, post))
}

const widestRole = (body: Fields) => Math.max(...body.text('viewerrole').split(',').map(Number))
