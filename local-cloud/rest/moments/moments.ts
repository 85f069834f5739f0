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
  'GET /api/article/feed': (request) => {
    checkUser(request, request.query)
    return page(request, seenPosts(request))
  },

  /** The response's data says whether there are newer posts. */
  'GET /api/article/checkfeed': (request) => {
    checkUser(request, request.query)
    const latest = request.query.number('latestid')
    return seenPosts(request).some(({ id }) => id > latest)
  },

  'GET /api/article/': (request) => {
    checkUser(request, request.query, 'accessedby')
    const { username } = accountOf(request.cloud.family, request.query.text('usertoken'))
    return page(
      request,
      seenPosts(request).filter(({ author }) => author === username),
    )
  },

  'GET /api/article/detail': (request) => {
    checkUser(request, request.query)
    const post = seenPosts(request).find(({ id }) => id === request.query.number('articleid'))
    if (!post) throw refuse('This moment is gone')
    return [postRecord(request, post)]
  },

  'POST /api/article/': async (request) => {
    const { user, body, files, uploads, cloud } = request
    checkUser(request, body)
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

  'PUT /api/article/': (request) => {
    const post = ownPost(request, request.body.number('id'))
    if (request.body.has('content')) post.content = request.body.text('content')
    if (request.body.has('viewerrole')) post.widestRole = widestRole(request.body)
    return new Reply('The moment has been changed')
  },

  'DELETE /api/article/': (request) => {
    const post = ownPost(request, request.body.number('id'))
    const { moments: feed } = request.cloud.family
    feed.posts = feed.posts.filter((one) => one !== post)
    return new Reply('The moment has been deleted')
  },
}

/** A post by the user or one of their children. Others are refused. */
function ownPost({ user, cloud: { family } }: SignedInRequest, id: number): Post {
  const post = family.moments.post(id)
  if (!post) throw refuse('This moment is gone')
  const author = family.named(post.author)
  if (author !== user && !isParentOf(user, author)) throw refuse('This moment is not yours')
  return post
}

function page(request: SignedInRequest, posts: Post[]) {
  const size = request.query.number('pagesize', 10)
  const start = (request.query.number('pagenum', 1) - 1) * size
  return posts.slice(start, start + size).map((post) => postRecord(request, post))
}

const widestRole = (body: Fields) => Math.max(...body.text('viewerrole').split(',').map(Number))
