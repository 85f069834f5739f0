import { compareTexts } from './compareValues'
import { type Data, type Fields, toData, toFields, type Value } from './Value'

export interface StoredDocument {
  readonly id: string
  /** Path below the database's root, joined by slashes. */
  readonly path: string
  readonly fields: Fields
  readonly createTime: string
  readonly updateTime: string
}

/** A change to one document. `apply` returns the new fields, or undefined to delete the document. */
export interface Edit {
  path: string
  apply(before: StoredDocument | undefined, time: string): Fields | undefined
}

export interface Change {
  path: string
  collection: string
  before?: StoredDocument
  after?: StoredDocument
}

export interface Collection {
  readonly documents: ReadonlyMap<string, StoredDocument>
  /** By id: when a document was deleted, for clients that reconnect. */
  readonly deletions: ReadonlyMap<string, string>
}

interface PlainChange {
  path: string[]
  before?: Data
  after?: Data
}

/** All documents, in memory. A stored document never changes: each write replaces it. */
export class DocumentStore {
  private readonly collections = new Map<
    string,
    { documents: Map<string, StoredDocument>; deletions: Map<string, string> }
  >()
  private readonly lazy = new Map<string, () => Iterable<{ id: string; data: Data }>>()
  private readonly listeners = new Set<(changes: Change[]) => void>()
  private readonly news: Change[][] = []
  private isTelling = false
  private lastMicrosecond = 0
  /** Changes before this time are unknown. */
  readonly startTime = this.now()

  get(path: string[]): Data | undefined {
    const document = this.find(path.join('/'))
    return document && toData(document.fields)
  }

  list(collection: string[]): { id: string; data: Data }[] {
    return [...this.collection(collection.join('/')).documents.values()]
      .toSorted((a, b) => compareTexts(a.id, b.id))
      .map(({ id, fields }) => ({ id, data: toData(fields) }))
  }

  set(path: string[], data: Data): void {
    const fields = toFields(data)
    this.commit([{ path: path.join('/'), apply: () => fields }])
  }

  /** Keeps fields that `data` doesn't have, inside maps too. */
  merge(path: string[], data: Data): void {
    const fields = toFields(data)
    this.commit([{ path: path.join('/'), apply: (before) => merged(before?.fields ?? {}, fields) }])
  }

  delete(path: string[]): void {
    this.commit([{ path: path.join('/'), apply: () => undefined }])
  }

  /** For large collections: `make` runs when the collection is first read. */
  setWhenAsked(collection: string[], make: () => Iterable<{ id: string; data: Data }>): void {
    this.lazy.set(collection.join('/'), make)
  }

  onChange(listener: (change: PlainChange) => void): () => void {
    return this.onCommit((changes) => {
      for (const { path, before, after } of changes) {
        listener({
          path: path.split('/'),
          before: before && toData(before.fields),
          after: after && toData(after.fields),
        })
      }
    })
  }

  /** Like `onChange`, but called once for each commit with all its changes. */
  onCommit(listener: (changes: Change[]) => void): () => void {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  find(path: string): StoredDocument | undefined {
    const [collection, id] = split(path)
    return this.collection(collection).documents.get(id)
  }

  collection(path: string): Collection {
    const make = this.lazy.get(path)
    if (make) {
      this.lazy.delete(path)
      const time = this.now()
      // Listeners needn't be told, since clients read a collection before they follow it.
      for (const { id, data } of make()) {
        const place = `${path}/${id}`
        const fields = toFields(data)
        this.put(place, { id, path: place, fields, createTime: time, updateTime: time }, time)
      }
    }
    return this.collections.get(path) ?? { documents: new Map(), deletions: new Map() }
  }

  /** Applies all edits, or none if one of them throws. */
  commit(edits: Edit[]): string {
    const time = this.now()
    const staged = new Map<string, StoredDocument | undefined>()
    for (const edit of edits) {
      const { path } = edit
      const before = staged.has(path) ? staged.get(path) : this.find(path)
      const fields = edit.apply(before, time)
      const { createTime = time } = before ?? {}
      staged.set(path, fields && { id: split(path)[1], path, fields, createTime, updateTime: time })
    }

    const changes = Array.from(staged, ([path, after]) => this.put(path, after, time))
    const real = changes.filter(({ before, after }) => before ?? after)
    if (real.length) this.tell(real)
    return time
  }

  /**
   * Always later than any earlier result, so times give the order of writes. As texts they sort by
   * time.
   */
  now(): string {
    this.lastMicrosecond = Math.max(this.lastMicrosecond + 1, Date.now() * 1000)
    const milliseconds = new Date(Math.floor(this.lastMicrosecond / 1000)).toISOString()
    return milliseconds.replace('Z', `${String(this.lastMicrosecond % 1000).padStart(3, '0')}Z`)
  }

  /**
   * Finishes one commit before the next, even if a listener writes, so that all listeners get the
   * changes in order.
   */
  private tell(changes: Change[]) {
    this.news.push(changes)
    if (this.isTelling) return
    this.isTelling = true
    try {
      for (let next = this.news.shift(); next; next = this.news.shift()) {
        for (const listener of this.listeners) listener(next)
      }
    } finally {
      this.isTelling = false
    }
  }

  private put(path: string, after: StoredDocument | undefined, time: string): Change {
    const [name, id] = split(path)
    const collection = this.collections.get(name) ?? { documents: new Map(), deletions: new Map() }
    this.collections.set(name, collection)
    const before = collection.documents.get(id)
    if (after) {
      collection.documents.set(id, after)
      collection.deletions.delete(id)
    } else if (before) {
      collection.documents.delete(id)
      collection.deletions.set(id, time)
    }
    return { path, collection: name, before, after }
  }
}

function split(path: string): [collection: string, id: string] {
  const slash = path.lastIndexOf('/')
  return [path.slice(0, slash), path.slice(slash + 1)]
}

function merged(old: Fields, changed: Fields): Fields {
  const entries = Object.entries(changed).map(([name, value]): [string, Value] => {
    const there = Object.hasOwn(old, name) ? old[name] : undefined
    if (!there || !('mapValue' in there) || !('mapValue' in value)) return [name, value]
    const fields = merged(there.mapValue.fields ?? {}, value.mapValue.fields ?? {})
    return [name, { mapValue: { fields } }]
  })
  return { ...old, ...Object.fromEntries(entries) }
}
