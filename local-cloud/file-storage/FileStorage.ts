import { createHash, randomUUID } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { rangeOf } from './rangeOf'
import { readMultipart } from './readMultipart'
import { Upload } from './Upload'

interface StoredFile {
  content: Buffer
  token: string
  createdAt: string
  /** What the client sent with the file: its type and metadata. */
  details: FileDetails
}

export interface FileDetails {
  contentType?: string
  metadata?: Record<string, string>
}

/** ms after which an upload can no longer be continued. */
const longestPause = 3_600_000
/** Bytes. If the connection breaks, the storage keeps the whole blocks that have arrived. */
const block = 262_144
const objectPath = /^\/v0\/b\/([^/]+)\/o(?:\/([^/]+))?$/

/** The file storage, in the format of its official web client. Files are kept in memory. */
export class FileStorage {
  private readonly files = new Map<string, StoredFile>()
  private readonly uploads = new Map<string, Upload>()

  constructor(
    private readonly journal: { add(server: 'files', entry: object): unknown },
    private readonly bucket = 'local',
  ) {}

  put(path: string, content: Buffer, details: FileDetails): void {
    const createdAt = new Date().toISOString()
    this.files.set(path, { content, token: randomUUID(), createdAt, details })
  }

  get(path: string): Buffer | undefined {
    return this.files.get(path)?.content
  }

  /** The file's address for downloads. `host` is the one by which the client reaches the cloud. */
  downloadAddress(path: string, host: string): string | undefined {
    const token = this.files.get(path)?.token
    if (!token) return undefined
    const name = encodeURIComponent(path)
    return `http://${host}/v0/b/${this.bucket}/o/${name}?alt=media&token=${token}`
  }

  handle(request: IncomingMessage, response: ServerResponse): boolean {
    const [address = '', search] = (request.url ?? '').split('?')
    const [, bucket, name] = objectPath.exec(address) ?? []
    if (!bucket) return false

    const query = new URLSearchParams(search)
    this.answer(bucket, name, query, request, response).catch((error: unknown) => {
      if (request.complete) console.error(`${request.method} ${address}`, error)
      if (!response.headersSent) refuse(response, 400, 'The request cannot be read')
      else response.end()
    })
    return true
  }

  close(): void {
    this.uploads.clear()
  }

  private async answer(
    bucket: string,
    name: string | undefined,
    query: URLSearchParams,
    request: IncomingMessage,
    response: ServerResponse,
  ) {
    const path = name === undefined ? (query.get('name') ?? '') : decodeURIComponent(name)
    if (request.method === 'POST') return this.receive(bucket, path, query, request, response)

    const file = this.files.get(path)
    if (!file) return refuse(response, 404, 'Not Found.')
    if (request.method === 'DELETE') {
      this.journal.add('files', { action: 'delete', path })
      this.files.delete(path)
      response.writeHead(204).end()
      return
    }
    if (request.method !== 'GET' && request.method !== 'HEAD') {
      return refuse(response, 405, 'Method Not Allowed')
    }
    if (query.get('alt') !== 'media') return reply(response, this.describe(bucket, path, file))

    const token = query.get('token')
    if (token !== null && token !== file.token) return refuse(response, 403, 'Permission denied.')
    this.journal.add('files', { action: 'download', path, range: request.headers.range })
    send(file, request, response)
  }

  private async receive(
    bucket: string,
    path: string,
    query: URLSearchParams,
    request: IncomingMessage,
    response: ServerResponse,
  ) {
    const { headers } = request
    const body = await bodyOf(request)
    const command = String(headers['x-goog-upload-command'] ?? '')
    const upload = this.uploads.get(query.get('upload_id') ?? '')
    const offset = Number(headers['x-goog-upload-offset'] ?? upload?.size)
    if (!request.complete) {
      upload?.add(body.subarray(0, body.length - (body.length % block)), offset)
      return
    }

    if (headers['x-goog-upload-protocol'] === 'multipart') {
      const { details, content } = readMultipart(body, headers['content-type'] ?? '')
      return reply(response, this.keep(bucket, path, content, details))
    }

    if (command === 'start') {
      const id = randomUUID()
      this.uploads.set(id, new Upload(JSON.parse(body.toString() || '{}') as FileDetails))
      setTimeout(() => this.uploads.delete(id), longestPause).unref()
      const place = `name=${encodeURIComponent(path)}&upload_id=${id}`
      response.setHeader('x-goog-upload-url', `http://${headers.host}/v0/b/${bucket}/o?${place}`)
      response.setHeader('x-goog-upload-status', 'active')
      response.setHeader('x-goog-upload-chunk-granularity', block)
      return reply(response, {})
    }

    if (!upload) return refuse(response, 404, 'There is no such upload')
    if (command.includes('upload')) upload.add(body, offset)
    const isFinal = command.includes('finalize') && !upload.isFinal
    const description = isFinal && this.keep(bucket, path, upload.finish(), upload.details)
    response.setHeader('x-goog-upload-status', upload.isFinal ? 'final' : 'active')
    response.setHeader('x-goog-upload-size-received', upload.size)
    reply(response, description || {})
  }

  private keep(bucket: string, path: string, content: Buffer, details: FileDetails) {
    const { contentType } = details
    this.journal.add('files', { action: 'upload', path, size: content.length, contentType })
    this.put(path, content, details)
    return this.describe(bucket, path, this.files.get(path)!)
  }

  private describe(
    bucket: string,
    path: string,
    { content, details, createdAt, token }: StoredFile,
  ) {
    return {
      contentType: 'application/octet-stream',
      ...details,
      name: path,
      bucket,
      generation: String(Date.parse(createdAt)),
      metageneration: '1',
      size: String(content.length),
      md5Hash: createHash('md5').update(content).digest('base64'),
      timeCreated: createdAt,
      updated: createdAt,
      downloadTokens: token,
    }
  }
}

/** What has arrived of a request, also if its connection breaks. */
async function bodyOf(request: IncomingMessage): Promise<Buffer> {
  const pieces: Buffer[] = []
  request.on('data', (piece: Buffer) => pieces.push(piece))
  await new Promise((resolve) => request.on('close', resolve))
  return Buffer.concat(pieces)
}

function send(
  { content, details }: StoredFile,
  request: IncomingMessage,
  response: ServerResponse,
) {
  response.setHeader('content-type', details.contentType ?? 'application/octet-stream')
  response.setHeader('accept-ranges', 'bytes')
  const range = rangeOf(request.headers.range, content.length)
  if (range === 'beyond') {
    response.writeHead(416, { 'content-range': `bytes */${content.length}` }).end()
    return
  }
  const part = range ? content.subarray(range.from, range.to + 1) : content
  if (range) {
    response.statusCode = 206
    response.setHeader('content-range', `bytes ${range.from}-${range.to}/${content.length}`)
  }
  response.setHeader('content-length', part.length)
  response.end(request.method === 'HEAD' ? undefined : part)
}

function reply(response: ServerResponse, answer: object, status = 200) {
  response.writeHead(status, { 'content-type': 'application/json; charset=utf-8' })
  response.end(JSON.stringify(answer))
}

const refuse = (response: ServerResponse, code: number, message: string) =>
  reply(response, { error: { code, message } }, code)
