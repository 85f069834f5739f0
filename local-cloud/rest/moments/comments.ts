import { nameOf } from '../accounts'
import { keepMedia } from '../mediaAddress'
import { refuse } from '../Refusal'
import { Reply, type Routes } from '../Routes'
import { checkUser } from './checkUser'
import { seenPosts } from './seenPosts'
import { tellReaders } from './tellReaders'

export const comments: Routes = {
  'POST /api/article/comment': async (request) => {
    const { user, body, files, cloud } = request
    checkUser(request, body, 'commentertoken')
    const post = seenPosts(request).find(({ id }) => id === body.number('articleid'))
    if (!post) throw refuse('This moment is gone')
    const voice = files.commentfiles
    const text = voice
      ? { voice: await keepMedia(cloud, 'moments/voice', voice) }
      : body.text('commenttext')
    const replyOf = body.has('replyof') ? body.number('replyof') : undefined
    if (replyOf !== undefined && !post.comments.some(({ id }) => id === replyOf))
      throw refuse('This comment is gone')
    const waves = body.text('audiowaves', '')
    cloud.family.moments.comment(post, user.username, text, replyOf, waves)
    tellReaders(cloud, user, post, `${nameOf(user)} has a shout-out for a moment`)
    return new Reply('Your comment is there')
  },

  'PUT /api/article/comment': (request) => {
    const { user, body, cloud } = request
    checkUser(request, body, 'commentertoken')
    const { comment } = cloud.family.moments.findComment(body.number('commentid')) ?? {}
    if (comment?.author !== user.username) throw refuse('This comment is not yours')
    comment.text = body.text('commenttext')
    return new Reply('The comment has been changed')
  },

  /** For the comment's author and the post's author. */
  'DELETE /api/article/comment': ({ user, body, cloud }) => {
    const found = cloud.family.moments.findComment(body.number('commentid'))
    if (!found || found.post.id !== body.number('articleid')) throw refuse('This comment is gone')
    if (![found.comment.author, found.post.author].includes(user.username))
      throw refuse('This comment is not yours')
    found.remove()
    return new Reply('The comment has been deleted')
  },
}
