import type { Change, Collection, StoredDocument } from './DocumentStore'
import type { Query } from './Query'

/**
 * A query that a client listens to. Tells which documents each change adds to its result or removes
 * from it.
 */
export class LiveQuery {
  /** For queries with a limit: all matching documents in order, including those beyond the limit. */
  private readonly queue: StoredDocument[]

  constructor(
    readonly query: Query,
    collection: Collection,
  ) {
    this.queue = this.isLimited ? query.search(collection).toSorted(query.compare) : []
  }

  get isLimited(): boolean {
    return this.query.limit < Infinity
  }

  result(collection: Collection): StoredDocument[] {
    return this.isLimited ? this.queue.slice(0, this.query.limit) : this.query.search(collection)
  }

  follow({ path, before, after }: Change): { entered: StoredDocument[]; left: string[] } {
    const old = before && this.query.matches(before) ? before : undefined
    const fresh = after && this.query.matches(after) ? after : undefined
    if (!this.isLimited) {
      return { entered: fresh ? [fresh] : [], left: old && !fresh ? [path] : [] }
    }
    if (!old && !fresh) return { entered: [], left: [] }

    const { queue, query } = this
    const was = new Set(queue.slice(0, query.limit))
    if (old) queue.splice(this.placeOf(old), 1)
    if (fresh) queue.splice(this.placeOf(fresh), 0, fresh)
    const is = new Set(queue.slice(0, query.limit))
    const entered = [...is].filter((document) => !was.has(document))
    const left = [...was].filter(
      (document) => !is.has(document) && !(document === old && fresh && is.has(fresh)),
    )
    return { entered, left: left.map((document) => document.path) }
  }

  private placeOf(document: StoredDocument): number {
    let [from, to] = [0, this.queue.length]
    while (from < to) {
      const middle = (from + to) >> 1
      if (this.query.compare(this.queue[middle]!, document) < 0) from = middle + 1
      else to = middle
    }
    return from
  }
}
