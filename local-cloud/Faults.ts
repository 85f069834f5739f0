import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import type { ServerName } from './Journal'

export interface Fault {
  on: ServerName
  /** What the path begins with, for a refused write that of the document; any when absent. */
  path?: string
  method?: string
  /** How often it happens; until it is removed when absent. */
  times?: number
  /** To 'forget' the answer is to do everything that was asked, and then to let the line break. */
  do: 'refuse' | 'delay' | 'silence' | 'cut' | 'nonsense' | 'forget'
  status?: number
  /** What a refusal says: text as it stands, anything else as JSON. */
  body?: unknown
  milliseconds?: number
  /** What else happens once an answer is forgotten. */
  afterwards?: () => unknown
}

const beforeTheWork: Fault['do'][] = ['refuse', 'delay', 'silence', 'cut', 'nonsense']

/** The misfortunes that tests and people have ordered for the cloud's servers. */
export class Faults {
  private list: Fault[] = []

  add(fault: Fault): () => void {
    const own = { ...fault }
    this.list.push(own)
    return () => this.remove(own)
  }

  clear(): void {
    this.list = []
  }

  /** The fault that applies to this request; taking it counts as one of its times. */
  take(server: ServerName, method: string, path: string, kinds = beforeTheWork): Fault | undefined {
    const fault = this.list.find(
      (one) =>
        one.on === server &&
        kinds.includes(one.do) &&
        path.startsWith(one.path ?? '') &&
        (one.method ?? method).toUpperCase() === method.toUpperCase(),
    )
    if (fault?.times !== undefined && --fault.times <= 0) this.remove(fault)
    return fault
  }

  /** Lets the fault of a plain request happen; true when nothing is left to answer. */
  async strike(
    server: ServerName,
    request: IncomingMessage,
    response: ServerResponse,
  ): Promise<boolean> {
    // The document database refuses in its own words, write by write.
    const kinds =
      server === 'documents' ? beforeTheWork.filter((kind) => kind !== 'refuse') : beforeTheWork
    const fault = this.take(server, request.method ?? '', request.url ?? '', kinds)
    switch (fault?.do) {
      case undefined:
      case 'forget':
        return false
      case 'delay':
        await wait(fault.milliseconds ?? 1000)
        return false
      case 'silence':
        return true
      case 'cut':
        request.socket.destroy()
        return true
      case 'nonsense':
        response
          .writeHead(200, { 'content-type': 'text/html' })
          .end('<h1>Welcome to the hotel</h1>')
        return true
      case 'refuse': {
        const { status = 500, body = { code: '1001', msg: 'Refused' } } = fault
        const isText = typeof body === 'string'
        response.writeHead(status, { 'content-type': isText ? 'text/plain' : 'application/json' })
        response.end(isText ? body : JSON.stringify(body))
        return true
      }
    }
  }

  /** True when the server has done its work and the line breaks before anybody hears of it. */
  breakAfterWork(server: ServerName, request: IncomingMessage, response: ServerResponse): boolean {
    const { method = '', url = '' } = request
    const fault = this.take(server, method, url, ['forget'])
    if (!fault) return false
    // A browser that has seen no beginning of an answer would ask again by itself.
    response.writeHead(200, { 'content-length': 100 }).flushHeaders()
    setImmediate(() => {
      request.socket.destroy()
      fault.afterwards?.()
    })
    return true
  }

  private remove(fault: Fault) {
    this.list = this.list.filter((one) => one !== fault)
  }
}
