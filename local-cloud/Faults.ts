import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import type { ServerName } from './Journal'

export interface Fault {
  on: ServerName
  /**
   * Start of the request's path or, for a refused write, of the document's path. Any path if absent.
   */
  path?: string
  /** 'WRITE' stands for a single write to the document database. */
  method?: string
  /** How often it happens. If absent, until it is removed. */
  times?: number
  /**
   * 'silence' never responds, 'cut' closes the connection, 'nonsense' sends an unrelated page. 'forget'
   * does the work, but closes the connection before the response.
   */
  do: 'refuse' | 'delay' | 'silence' | 'cut' | 'nonsense' | 'forget'
  status?: number
  /** Body of a refusal: a string is sent as text, anything else as JSON. */
  body?: unknown
  milliseconds?: number
  /** Called after a 'forget' has closed the connection. */
  afterwards?: () => unknown
}

interface OrderedFault extends Fault {
  /** Aborted to let delayed requests go on. */
  readonly delays: AbortController
}

const beforeTheWork: Fault['do'][] = ['refuse', 'delay', 'silence', 'cut', 'nonsense']

/** Faults that tests and people have ordered for the cloud's servers. */
export class Faults {
  private list: OrderedFault[] = []

  /** Returns a function that removes the fault. Requests that it delays then go on at once. */
  add(fault: Fault): () => void {
    const own = { ...fault, delays: new AbortController() }
    this.list.push(own)
    return () => {
      this.remove(own)
      own.delays.abort()
    }
  }

  clear(): void {
    this.list = []
  }

  /** Returns the fault for this request, if any, and counts it as one of its `times`. */
  take(
    server: ServerName,
    method: string,
    path: string,
    kinds = beforeTheWork,
  ): OrderedFault | undefined {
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

  /**
   * Applies the fault for this request, if any. Resolves to true if the request must not be handled
   * further.
   */
  async strike(
    server: ServerName,
    request: IncomingMessage,
    response: ServerResponse,
  ): Promise<boolean> {
    const fault = this.take(server, request.method ?? '', request.url ?? '')
    switch (fault?.do) {
      case undefined:
      case 'forget':
        return false
      case 'delay':
        await wait(fault.milliseconds ?? 1000, undefined, fault.delays).catch(() => {})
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

  /**
   * For a request whose work is done: a 'forget' closes the connection instead of sending the response.
   * Returns true if so.
   */
  breakAfterWork(server: ServerName, request: IncomingMessage, response: ServerResponse): boolean {
    const { method = '', url = '' } = request
    const fault = this.take(server, method, url, ['forget'])
    if (!fault) return false
    // Browsers repeat a request if the connection closes before any header has arrived.
    response.writeHead(200, { 'content-length': 100 }).flushHeaders()
    setImmediate(() => {
      request.socket.destroy()
      fault.afterwards?.()
    })
    return true
  }

  private remove(fault: OrderedFault) {
    this.list = this.list.filter((one) => one !== fault)
  }
}
