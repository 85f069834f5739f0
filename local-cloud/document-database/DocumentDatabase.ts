import type { IncomingMessage, ServerResponse } from 'node:http'
import { text } from 'node:stream/consumers'
import { Channel, frame } from './Channel'
import type { DocumentStore, StoredDocument } from './DocumentStore'
import { ListenStream } from './ListenStream'
import { pathOf, rootOf } from './names'
import { Query, type StructuredQuery } from './Query'
import { DatabaseRefusal } from './Refusal'
import { toData } from './Value'
import { editOf, pathOfWrite, type Write } from './Write'
import { WriteStream } from './WriteStream'

interface Options {
  journal: { add(server: 'documents', entry: object): unknown }
  /** Returns why a document can't be written, or undefined if it can. */
  refuseWrite?: (path: string[]) => string | undefined
}

interface PlainRequest {
  writes?: Write[]
  documents?: string[]
  structuredQuery?: StructuredQuery
  structuredAggregationQuery?: {
    structuredQuery: StructuredQuery
    aggregations: { alias: string; count?: object }[]
  }
}

const channelPath = /^\/google\.firestore\.v1\.Firestore\/(Listen|Write)\/channel$/
const plainPath = /^\/v1\/(projects\/.+):(\w+)$/

/** The document database, in the format of its official web client. */
export class DocumentDatabase {
  private readonly channels = new Map<string, Channel>()

  constructor(
    private readonly store: DocumentStore,
    private readonly options: Options,
  ) {}

  handle(request: IncomingMessage, response: ServerResponse): boolean {
    const [path = '', query] = (request.url ?? '').split('?')
    const [, kind] = channelPath.exec(path) ?? []
    const [, parent, operation] = plainPath.exec(path) ?? []
    if (!kind && !(parent && operation)) return false

    const answering = kind
      ? this.converse(kind, new URLSearchParams(query), request, response)
      : this.reply(parent!, operation!, request, response)
    answering.catch((error: unknown) => {
      if (request.complete) console.error(`${request.method} ${path}`, error)
      if (!response.headersSent) response.writeHead(400)
      response.end()
    })
    return true
  }

  close(): void {
    for (const channel of this.channels.values()) channel.close()
  }

  private async converse(
    kind: string,
    query: URLSearchParams,
    request: IncomingMessage,
    response: ServerResponse,
  ) {
    const body = await text(request)
    const id = query.get('SID')
    const channel = id ? this.channels.get(id) : this.open(kind)
    if (query.get('TYPE') === 'terminate') {
      channel?.close()
      response.end()
      return
    }
    if (!channel) {
      response.writeHead(400).end('Error: Unknown SID')
      return
    }

    channel.forget(Number(query.get('AID') ?? 0))
    response.setHeader('content-type', 'text/plain')
    response.setHeader('cache-control', 'no-store')
    if (request.method === 'GET') {
      channel.listen(response, query.get('CI') === '1')
      return
    }
    response.setHeader('x-http-session-id', channel.id)
    const greeting = [[0, ['c', channel.id, '', 8, 12, 30_000]]]
    response.end(frame(JSON.stringify(id ? channel.state : greeting)))
    channel.receive(new URLSearchParams(body))
  }

  private open(kind: string): Channel {
    const channel = new Channel(
      (send) =>
        kind === 'Listen'
          ? new ListenStream(this.store, send)
          : new WriteStream((writes) => this.commit(writes), send),
      () => this.channels.delete(channel.id),
    )
    this.channels.set(channel.id, channel)
    return channel
  }

  private async reply(
    parent: string,
    operation: string,
    request: IncomingMessage,
    response: ServerResponse,
  ) {
    const body = await text(request)
    let status = 200
    let answer: object
    try {
      answer = this.answerTo(
        operation,
        decodeURIComponent(parent),
        JSON.parse(body || '{}') as PlainRequest,
      )
    } catch (error) {
      if (!(error instanceof DatabaseRefusal)) throw error
      status = error.code
      answer = error.answer
    }
    response.writeHead(status, { 'content-type': 'application/json; charset=utf-8' })
    response.end(JSON.stringify(answer))
  }

  private answerTo(operation: string, parent: string, request: PlainRequest): object {
    const { writes = [], documents = [], structuredQuery, structuredAggregationQuery } = request
    const readTime = this.store.now()
    const run = (query: StructuredQuery) => {
      const wanted = new Query(parent, query)
      return wanted.run(this.store.collection(wanted.collection))
    }
    const written = ({ path, fields, createTime, updateTime }: StoredDocument) => ({
      name: `${rootOf(parent)}/${path}`,
      fields,
      createTime,
      updateTime,
    })

    if (operation === 'commit') return this.commit(writes)
    if (operation === 'batchGet') {
      return documents.map((name) => {
        const document = this.store.find(pathOf(name))
        return document ? { found: written(document), readTime } : { missing: name, readTime }
      })
    }
    if (operation === 'runQuery' && structuredQuery) {
      const found = run(structuredQuery)
      return found.length
        ? found.map((document) => ({ document: written(document), readTime }))
        : [{ readTime }]
    }
    if (operation === 'runAggregationQuery' && structuredAggregationQuery) {
      const count = { integerValue: String(run(structuredAggregationQuery.structuredQuery).length) }
      const counts = structuredAggregationQuery.aggregations.map((aggregation) => {
        if (!aggregation.count)
          throw new DatabaseRefusal('INVALID_ARGUMENT', 'Only counting is possible')
        return [aggregation.alias, count]
      })
      return [{ result: { aggregateFields: Object.fromEntries(counts) }, readTime }]
    }
    throw new DatabaseRefusal('INVALID_ARGUMENT', `Unknown operation: ${operation}`)
  }

  /** All writes of clients go through here. */
  private commit(writes: Write[]) {
    const refusal = writes.map((write) => this.refusalOf(write)).find(Boolean)
    if (refusal) throw new DatabaseRefusal('PERMISSION_DENIED', refusal)
    const edits = writes.map(editOf)
    const commitTime = this.store.commit(edits)
    const writeResults = edits.map(({ results }) => ({
      updateTime: commitTime,
      ...(results.length ? { transformResults: results } : {}),
    }))
    return { writeResults, commitTime }
  }

  private refusalOf(write: Write): string | undefined {
    const path = pathOfWrite(write)
    const refused = this.options.refuseWrite?.(path.split('/'))
    this.options.journal.add('documents', {
      action: write.delete ? 'delete' : write.updateMask ? 'update' : 'set',
      path,
      data: toData(write.update?.fields ?? {}),
      fields: write.updateMask?.fieldPaths,
      transforms: write.updateTransforms,
      refused,
    })
    return refused
  }
}
