import { writeSamplePosts } from '../samples/samplePosts'

/** A text, or paths of emoji or a voice clip in the file storage. */
export type Words = string | { emoji: string[] } | { voice: string }

export interface Comment {
  id: number
  author: string
  at: Date
  text: Words
  audiowaves: string
  replies: Comment[]
}

export interface Post {
  id: number
  author: string
  at: Date
  content: Words
  /** Visible to contacts whose role id is at most this. */
  widestRole: number
  /** Paths in the file storage. */
  items: { type: 'IMAGE' | 'VIDEO'; path: string; thumbnail?: string }[]
  collage?: string
  comments: Comment[]
}

/** All posts, newest first. */
export class Moments {
  private lastId = 0
  posts: Post[] = []

  constructor() {
    writeSamplePosts(this)
  }

  forget(username: string): void {
    this.posts = this.posts.filter(({ author }) => author !== username)
    for (const post of this.posts) {
      post.comments = post.comments.filter(({ author }) => author !== username)
      for (const comment of post.comments)
        comment.replies = comment.replies.filter(({ author }) => author !== username)
    }
  }

  post(id: number): Post | undefined {
    return this.posts.find((post) => post.id === id)
  }

  add(post: Pick<Post, 'author' | 'content' | 'items'> & Partial<Post>): Post {
    const whole = { at: new Date(), widestRole: 4, comments: [], ...post, id: ++this.lastId }
    this.posts.unshift(whole)
    return whole
  }

  /** With `replyOf`, adds a reply to that comment. */
  comment(post: Post, author: string, text: Words, replyOf?: number, audiowaves = ''): Comment {
    const comment = { id: ++this.lastId, author, at: new Date(), text, audiowaves, replies: [] }
    const place = post.comments.find(({ id }) => id === replyOf)?.replies ?? post.comments
    place.push(comment)
    return comment
  }

  /** Finds a comment or reply. Returns it with its post and a function that removes it. */
  findComment(id: number) {
    for (const post of this.posts) {
      for (const list of [post.comments, ...post.comments.map(({ replies }) => replies)]) {
        const comment = list.find((one) => one.id === id)
        if (comment) return { post, comment, remove: () => list.splice(list.indexOf(comment), 1) }
      }
    }
    return undefined
  }
}
