import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import { userNumber, type Family } from '../family/Family'
import type { Journal } from '../Journal'

/** Sends push messages to open apps that have registered their push token. */
export class PushService {
  private readonly sockets = new WebSocketServer({ noServer: true })
  private readonly phones = new Map<WebSocket, string>()

  constructor(
    private readonly journal: Journal,
    private readonly family: Family,
  ) {}

  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): boolean {
    if (!request.url?.startsWith('/push')) return false
    this.sockets.handleUpgrade(request, socket, head, (phone) => {
      phone.on('error', () => phone.terminate())
      phone.on('close', () => this.phones.delete(phone))
      phone.on('message', (content) => {
        const token = tokenIn((content as Buffer).toString())
        if (!token) return phone.close(1003, 'Expected {"token": "..."}')
        this.phones.set(phone, token)
        this.journal.add('push', { what: 'register', token })
      })
    })
    return true
  }

  /**
   * Sends to a push token, or to the user with this number or name. Returns the number of phones
   * reached.
   */
  send(to: string, message: object): number {
    const user = this.family.accounts.find(
      (account) => userNumber(account) === to || account.username === to,
    )
    const token = user ? user.notificationToken : to
    const phones = [...this.phones].filter(([, own]) => own === token)
    for (const [phone] of phones) phone.send(JSON.stringify(message))
    this.journal.add('push', { what: 'send', to, message, phones: phones.length })
    return phones.length
  }

  close(): void {
    for (const phone of this.sockets.clients) phone.terminate()
  }
}

function tokenIn(content: string): string | undefined {
  try {
    const { token } = JSON.parse(content) as { token?: unknown }
    return typeof token === 'string' ? token : undefined
  } catch {
    return undefined
  }
}
