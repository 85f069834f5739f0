import { BaseService, type Answer } from '@/platform/http/BaseService'
import { asBytes, formOf } from '@/platform/http/formOf'
import { QuiroMomentsModel } from './records/QuiroMomentsModel'

declare module '@/core/registry' {
  interface Registered {
    QuiroMomentsService: QuiroMomentsService
  }
}

export type CommentsType = 'textComment' | 'voiceComment' | 'emojiComment'

/** Gets the progress of an upload in percent. */
type Progress = (percent: number) => void
type Posts = Answer<QuiroMomentsModel>

/** The family feed: posts and comments. */
export class QuiroMomentsService extends BaseService {
  getUserFeed({ pageNum = 1, pageSize = 10 } = {}): Posts {
    return this.read(
      '/api/article/feed',
      { usertoken: this.ownToken, pagenum: String(pageNum), pagesize: String(pageSize) },
      QuiroMomentsModel.fromJson,
      { cacheJson: true },
    )
  }

  /** Whether there are newer posts than this one. */
  checkFeedUpdate(latestId: number): Answer {
    return this.read('/api/article/checkfeed', {
      usertoken: this.ownToken,
      latestid: String(latestId),
    })
  }

  /** The posts of one person that the user may see. */
  getUserPosts(pageNum: number, userToken?: string): Posts {
    return this.read(
      '/api/article/',
      {
        usertoken: userToken || this.ownToken,
        pagenum: String(pageNum),
        pagesize: '10',
        accessedby: this.ownToken,
      },
      QuiroMomentsModel.fromJson,
    )
  }

  /** A list with only this post. */
  getPostDetails(articleId: number | string): Posts {
    return this.read(
      '/api/article/detail',
      { articleid: String(articleId), usertoken: this.ownToken },
      QuiroMomentsModel.fromJson,
    )
  }

  createPost(
    content: string,
    viewerRoles: number[],
    imageFiles: File[],
    collageImage?: Blob,
    uploadProgress?: Progress,
  ): Answer {
    const form = this.postForm(content, viewerRoles)
    for (const file of imageFiles) form.append('imagefiles', asBytes(file, file.name))
    if (collageImage) form.append('collageimage', asBytes(collageImage, `${Date.now()}.png`))
    return this.publish(form, uploadProgress)
  }

  createVideoPost(
    content: string,
    viewerRoles: number[],
    videoFile: File,
    uploadProgress?: Progress,
    thumbnail?: Blob,
  ): Answer {
    const form = this.postForm(content, viewerRoles)
    const [name] = videoFile.name.split('.')
    form.append('videofiles', asBytes(videoFile, videoFile.name))
    if (thumbnail) form.append('videothumbnails', asBytes(thumbnail, `${name}.jpg`))
    return this.publish(form, uploadProgress)
  }

  updatePostCaption(id: number, content: string): Answer {
    return this.change('/api/article/', formOf({ id, content }))
  }

  updateViewRole(id: number, viewerrole: string): Answer {
    return this.change('/api/article/', formOf({ id, viewerrole }))
  }

  deletePost(id: number): Answer {
    return this.remove('/api/article/', { id })
  }

  /**
   * `replyOf` is the id of the comment that this one replies to. Undefined for a comment on the post.
   */
  commentPost(
    articleId: number,
    type: CommentsType,
    replyOf: number | undefined,
    { comment, voiceComment, audiowaves }: Said,
  ): Answer {
    const isVoice = type === 'voiceComment'
    const form = formOf({
      articleid: articleId,
      commentertoken: this.ownToken,
      replyof: replyOf,
      commenttext: isVoice ? undefined : comment,
    })
    if (isVoice && voiceComment) {
      form.append('commentfiles', asBytes(voiceComment, voiceComment.name))
      form.append('audiowaves', audiowaves ?? '')
    }
    return this.tell('/api/article/comment', form)
  }

  commentEdit(commentId: number, type: CommentsType, text: string): Answer {
    const form = formOf({
      commentid: commentId,
      commentertoken: this.ownToken,
      commenttext: type === 'voiceComment' ? undefined : text,
    })
    return this.change('/api/article/comment', form)
  }

  deleteComment(articleId: number, commentId: number): Answer {
    return this.remove(
      '/api/article/comment',
      JSON.stringify({ articleid: articleId, commentid: commentId }),
    )
  }

  private postForm(content: string, viewerRoles: number[]): FormData {
    return formOf({ usertoken: this.ownToken, content, viewerrole: viewerRoles.join(',') })
  }

  private publish(body: FormData, uploadProgress?: Progress): Answer {
    return this.serverRepository.loadEntityData({ url: '/api/article/', body, uploadProgress })
  }
}

interface Said {
  comment?: string
  voiceComment?: File
  audiowaves?: string
}
