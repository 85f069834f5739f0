export interface Comment {
  id: number
  author: string
  at: Date
  /** Text, emoji or the address of a voice clip. */
  text: string
  audiowaves: string
  replies: Comment[]
}

export interface Post {
  id: number
  author: string
  at: Date
  content: string
  /** Contacts see it whose role has at most this id. */
  widestRole: number
  /** Paths in the file storage. */
  items: { type: 'IMAGE' | 'VIDEO'; path: string; thumbnail?: string }[]
  collage?: string
  comments: Comment[]
}

const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000)

/** The family feed: newest posts first. */
export class Moments {
  private lastId = 0
  posts: Post[] = []

  constructor() {
    const pictures = ['lake', 'cake', 'frog', 'kite']
    // Enough for a second page.
    for (let week = 9; week > 1; week--) {
      const author = week % 2 ? 'greta.falk' : 'ben.berg'
      const picture = pictures[week % 4]
      this.add({
        author,
        at: hoursAgo(week * 168),
        content: `Sunday no. ${11 - week}`,
        items: [{ type: 'IMAGE', path: `samples/${picture}.jpg` }],
      })
    }
    this.add({
      author: 'carla.stern',
      at: hoursAgo(50),
      content: 'The whole week in three pictures',
      widestRole: 2,
      items: ['lake', 'frog', 'kite'].map((name) => ({
        type: 'IMAGE',
        path: `samples/${name}.jpg`,
      })),
    })
    this.add({
      author: 'mia.berg',
      at: hoursAgo(26),
      content: 'His name is Captain',
      items: [{ type: 'VIDEO', path: 'samples/hop.mp4', thumbnail: 'samples/frog.jpg' }],
    })
    const cake = this.add({
      author: 'ben.berg',
      at: hoursAgo(5),
      content: 'Late, but with cake',
      items: [{ type: 'IMAGE', path: 'samples/cake.jpg' }],
    })
    const comment = this.comment(cake, 'greta.falk', 'Save me a slice')
    this.comment(cake, 'ben.berg', 'Too late', comment.id)
    this.comment(cake, 'anna.berg', 'With cherries!')
    this.add({
      author: 'anna.berg',
      at: hoursAgo(1),
      content: 'First swim of the year',
      widestRole: 3,
      items: [{ type: 'IMAGE', path: 'samples/lake.jpg' }],
    })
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

  /** With `replyOf` it stands under that comment. */
  comment(post: Post, author: string, text: string, replyOf?: number, audiowaves = ''): Comment {
    const comment = { id: ++this.lastId, author, at: new Date(), text, audiowaves, replies: [] }
    const place = post.comments.find(({ id }) => id === replyOf)?.replies ?? post.comments
    place.push(comment)
    return comment
  }

  /** A comment or reply, the post that it is under, and the way to remove it. */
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
