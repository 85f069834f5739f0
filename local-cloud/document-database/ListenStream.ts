import type { Stream } from './Channel'
import type { Change, DocumentStore, StoredDocument } from './DocumentStore'
import { LiveQuery } from './LiveQuery'
import { Query, type StructuredQuery } from './Query'
import { DatabaseRefusal } from './Refusal'

interface ListenRequest {
  database: string
  addTarget?: Target
  removeTarget?: number
}

interface Target {
  targetId: number
  documents?: { documents: string[] }
  query?: { parent: string; structuredQuery: StructuredQuery }
  resumeToken?: string
}

/** The queries that one client listens to. Sends the client every change of their results. */
export class ListenStream implements Stream {
  private readonly targets = new Map<number, LiveQuery>()
  private readonly stopFollowing: () => void
  private root = ''

  constructor(
    private readonly store: DocumentStore,
    private readonly send: (messages: object[]) => void,
  ) {
    this.stopFollowing = store.onCommit((changes) => this.follow(changes))
  }

  receive({ database, addTarget, removeTarget }: ListenRequest): void {
    this.root = `${database}/documents`
    if (removeTarget !== undefined) {
      this.targets.delete(removeTarget)
      this.send([{ targetChange: { targetChangeType: 'REMOVE', targetIds: [removeTarget] } }])
    }
    if (addTarget) this.add(addTarget)
  }

  close(): void {
    this.stopFollowing()
  }

  private add(target: Target) {
    const targetIds = [target.targetId]
    try {
      const query = queryOf(target)
      const live = new LiveQuery(query, this.store.collection(query.collection))
      const first = this.firstResult(target, live)
      this.targets.set(target.targetId, live)
      this.send([
        { targetChange: { targetChangeType: 'ADD', targetIds } },
        ...first,
        this.upTo('CURRENT', targetIds),
        this.upTo('NO_CHANGE'),
      ])
    } catch (error) {
      if (!(error instanceof DatabaseRefusal)) throw error
      const cause = { code: error.streamCode, message: error.message }
      this.send([{ targetChange: { targetChangeType: 'REMOVE', targetIds, cause } }])
    }
  }

  /**
   * A client that reconnects sends the time up to which it knows everything, and gets the changes
   * since. These are unknown for queries with a limit, whose results also change without a write, and
   * after a restart of the store. The client then drops its result and gets the whole one.
   */
  private firstResult({ targetId, resumeToken }: Target, live: LiveQuery): object[] {
    const { query } = live
    const collection = this.store.collection(query.collection)
    const isBack = resumeToken !== undefined
    const known = Buffer.from(resumeToken ?? '', 'base64').toString()
    const canContinue = isBack && known >= this.store.startTime && !live.isLimited
    const isNews = ({ updateTime }: StoredDocument) => !canContinue || updateTime > known

    const messages: object[] = live
      .result(collection)
      .filter(isNews)
      .map((one) => this.entered(one, targetId))
    if (canContinue) {
      for (const document of collection.documents.values()) {
        if (isNews(document) && !query.matches(document)) {
          messages.push(this.left(document.path, targetId))
        }
      }
    }
    if (isBack) {
      for (const [id, time] of collection.deletions) {
        if (time > known) messages.push(this.left(`${query.collection}/${id}`, targetId))
      }
    }
    for (const id of query.ids ?? []) {
      if (!collection.documents.has(id)) {
        messages.push(this.left(`${query.collection}/${id}`, targetId))
      }
    }
    if (!isBack || canContinue) return messages
    return [{ targetChange: { targetChangeType: 'RESET', targetIds: [targetId] } }, ...messages]
  }

  private follow(changes: Change[]) {
    const messages: object[] = []
    for (const [targetId, live] of this.targets) {
      for (const change of changes) {
        if (change.collection !== live.query.collection) continue
        const { entered, left } = live.follow(change)
        messages.push(...entered.map((document) => this.entered(document, targetId)))
        messages.push(...left.map((path) => this.left(path, targetId)))
      }
    }
    if (messages.length) this.send([...messages, this.upTo('NO_CHANGE')])
  }

  private entered(document: StoredDocument, targetId: number) {
    return { documentChange: { document: this.written(document), targetIds: [targetId] } }
  }

  /**
   * Sends the document's new content, too. Otherwise the client would still find the old one in its
   * cache.
   */
  private left(path: string, targetId: number) {
    const document = this.store.find(path)
    const removedTargetIds = [targetId]
    if (document) return { documentChange: { document: this.written(document), removedTargetIds } }
    const readTime = this.store.now()
    return { documentDelete: { document: `${this.root}/${path}`, readTime, removedTargetIds } }
  }

  private written({ path, fields, createTime, updateTime }: StoredDocument) {
    return { name: `${this.root}/${path}`, fields, createTime, updateTime }
  }

  /** The client shows what it has received only after a NO_CHANGE without target ids. */
  private upTo(targetChangeType: 'CURRENT' | 'NO_CHANGE', targetIds: number[] = []) {
    const readTime = this.store.now()
    const resumeToken = Buffer.from(readTime).toString('base64')
    return { targetChange: { targetChangeType, targetIds, readTime, resumeToken } }
  }
}

function queryOf({ documents, query }: Target): Query {
  if (query) return new Query(query.parent, query.structuredQuery)
  const [name] = documents?.documents ?? []
  if (!name) throw new DatabaseRefusal('INVALID_ARGUMENT', 'Nothing to listen to')
  return Query.forDocument(name)
}
