import { readFileSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { basename } from 'node:path'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import { readBody } from '../rest/readRequest'

const path = '/sharing'

/** Stands in for another app: a page from which pictures and videos are shared into an open app. */
export class Sharing {
  private readonly sockets = new WebSocketServer({ noServer: true })
  /** By the owner's name, which is on the phone's button. */
  private readonly phones = new Map<string, WebSocket>()
  private readonly files: File[] = []

  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): boolean {
    const { pathname, searchParams } = new URL(request.url ?? '', 'http://cloud')
    if (pathname !== path) return false
    this.sockets.handleUpgrade(request, socket, head, (phone) => {
      const owner = searchParams.get('owner') ?? ''
      this.phones.set(owner, phone)
      phone.on('error', () => phone.terminate())
      phone.on('close', () => this.phones.get(owner) === phone && this.phones.delete(owner))
    })
    return true
  }

  handle(request: IncomingMessage, response: ServerResponse): boolean {
    if (!request.url?.startsWith(path)) return false
    if (request.method === 'POST')
      this.share(request).then(
        () => response.writeHead(303, { location: path }).end(),
        (error: unknown) => response.writeHead(400).end(String(error)),
      )
    else if (request.url === path) this.draw(response)
    else void this.send(Number(basename(request.url)), response)
    return true
  }

  close(): void {
    for (const phone of this.sockets.clients) phone.terminate()
  }

  private async share(request: IncomingMessage): Promise<void> {
    const { body, uploads } = await readBody(request)
    const shared = uploads.map(([, file]) => {
      const place = this.files.push(file) - 1
      return { name: file.name, mimeType: file.type, path: `${path}/${place}` }
    })
    this.phones.get(body.text('phone'))?.send(JSON.stringify(shared))
  }

  private draw(response: ServerResponse): void {
    const page = readFileSync(new URL('./sharing.html', import.meta.url), 'utf8')
    const buttons = [...this.phones.keys()].map(
      (owner) => `<button name="phone" value="${escape(owner)}">${escape(owner)}</button>`,
    )
    response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' })
    response.end(page.replace('<!-- phones -->', () => buttons.join('\n') || 'nobody yet'))
  }

  private async send(place: number, response: ServerResponse): Promise<void> {
    const file = this.files[place]
    if (!file) return void response.writeHead(404).end()
    response
      .writeHead(200, { 'content-type': file.type })
      .end(Buffer.from(await file.arrayBuffer()))
  }
}

const escape = (text: string) => text.replace(/[&<"]/g, (sign) => `&#${sign.charCodeAt(0)};`)
