import { find } from '@/core/registry'
import { BaseService } from '@/platform/http/BaseService'
import { formOf } from '@/platform/http/formOf'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { QuiroMomentsModel } from './records/QuiroMomentsModel'

declare module '@/core/registry' {
  interface Registered {
    QuiroMomentsService: QuiroMomentsService
  }
}

export type CommentsType = 'textComment' | 'voiceComment' | 'emojiComment'

/** Told in percent how far an upload has come. */
type Progress = (percent: number) => void
type Answer = Promise<ResponseEntity<unknown>>
type Posts = Promise<ResponseEntity<QuiroMomentsModel>>

/** The family feed: posts with their pictures and videos, and what others say to them. */
export class QuiroMomentsService extends BaseService {
  getUserFeed({ pageNum = 1, pageSize = 10 } = {}): Posts {
    return this.serverRepository.loadEntityData({
      url: '/api/article/feed',
      method: 'GET',
      query: { usertoken: ownToken(), pagenum: String(pageNum), pagesize: String(pageSize) },
      decoder: QuiroMomentsModel.fromJson,
      cacheJson: true,
    })
  }

  /** Whether there are newer posts than this one. */
  checkFeedUpdate(latestId: number): Answer {
    return this.serverRepository.loadEntityData({
      url: '/api/article/checkfeed',
      method: 'GET',
      query: { usertoken: ownToken(), latestid: String(latestId) },
    })
  }

  /** What one person has posted, as far as the user may see it. */
  getUserPosts(pageNum: number, userToken?: string): Posts {
    return this.serverRepository.loadEntityData({
      url: '/api/article/',
      method: 'GET',
      query: {
        usertoken: userToken || ownToken(),
        pagenum: String(pageNum),
        pagesize: '10',
        accessedby: ownToken(),
      },
      decoder: QuiroMomentsModel.fromJson,
    })
  }

  /** A list with the one post, as it is now. */
  getPostDetails(articleId: number | string): Posts {
    return this.serverRepository.loadEntityData({
      url: '/api/article/detail',
      method: 'GET',
      query: { articleid: String(articleId), usertoken: ownToken() },
      decoder: QuiroMomentsModel.fromJson,
    })
  }

  createPost(
    content: string,
    viewerRoles: number[],
    imageFiles: File[],
    collageImage?: Blob,
    uploadProgress?: Progress,
  ): Answer {
    const form = postForm(content, viewerRoles)
    for (const file of imageFiles) form.append('imagefiles', asBytes(file, file.name))
    if (collageImage) form.append('collageimage', asBytes(collageImage, `${Date.now()}.png`))
    return this.send('/api/article/', 'POST', form, uploadProgress)
  }

  createVideoPost(
    content: string,
    viewerRoles: number[],
    videoFile: File,
    uploadProgress: Progress | undefined,
    thumbnail: Blob,
  ): Answer {
    const form = postForm(content, viewerRoles)
    const [name] = videoFile.name.split('.')
    form.append('videofiles', asBytes(videoFile, videoFile.name))
    form.append('videothumbnails', asBytes(thumbnail, `${name}.jpg`))
    return this.send('/api/article/', 'POST', form, uploadProgress)
  }

  updatePostCaption(id: number, content: string): Answer {
    return this.send('/api/article/', 'PUT', formOf({ id, content }))
  }

  updateViewRole(id: number, viewerrole: string): Answer {
    return this.send('/api/article/', 'PUT', formOf({ id, viewerrole }))
  }

  deletePost(id: number): Answer {
    return this.serverRepository.loadEntityData({
      url: '/api/article/',
      method: 'DELETE',
      body: { id },
    })
  }

  /** `replyOf` is the comment that is answered; absent for one on the post itself. */
  commentPost(
    articleId: number,
    type: CommentsType,
    replyOf: number | undefined,
    { comment, voiceComment, audiowaves }: Said,
  ): Answer {
    const isVoice = type === 'voiceComment'
    const form = formOf({
      articleid: articleId,
      commentertoken: ownToken(),
      replyof: replyOf,
      commenttext: isVoice ? undefined : comment,
    })
    if (isVoice && voiceComment) {
      form.append('commentfiles', asBytes(voiceComment, voiceComment.name))
      form.append('audiowaves', audiowaves ?? '')
    }
    return this.send('/api/article/comment', 'POST', form)
  }

  commentEdit(commentId: number, type: CommentsType, text: string): Answer {
    const form = formOf({
      commentid: commentId,
      commentertoken: ownToken(),
      commenttext: type === 'voiceComment' ? undefined : text,
    })
    return this.send('/api/article/comment', 'PUT', form)
  }

  deleteComment(articleId: number, commentId: number): Answer {
    return this.serverRepository.loadEntityData({
      url: '/api/article/comment',
      method: 'DELETE',
      body: JSON.stringify({ articleid: articleId, commentid: commentId }),
    })
  }

  private send(url: string, method: 'POST' | 'PUT', body: FormData, uploadProgress?: Progress) {
    return this.serverRepository.loadEntityData({ url, method, body, uploadProgress })
  }
}

interface Said {
  comment?: string
  voiceComment?: File
  audiowaves?: string
}

function ownToken(): string {
  return find('Session').accessToken
}

function postForm(content: string, viewerRoles: number[]): FormData {
  return formOf({ usertoken: ownToken(), content, viewerrole: viewerRoles.join(',') })
}

/** The server looks at the name, not at the type. */
function asBytes(file: Blob, name: string): File {
  return new File([file], name, { type: 'application/octet-stream' })
}
