import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'

export interface Signal {
  kind: string
  [detail: string]: unknown
}

/** A participant: a connected phone, or a device of the sample family. */
export interface Member {
  hear(signal: Signal): void
}

/** ms that a member with a broken connection still counts as present. */
const ABSENCE = 10_000

/** Relays the signals with which two phones set up a call. */
export class Channels {
  private readonly sockets = new WebSocketServer({ noServer: true })
  private readonly channels = new Map<string, Map<string, Member>>()

  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): boolean {
    const { pathname, searchParams } = new URL(request.url ?? '', 'http://cloud')
    if (pathname !== '/calls') return false
    const channel = searchParams.get('channel') ?? ''
    const account = searchParams.get('account') ?? ''
    this.sockets.handleUpgrade(request, socket, head, (phone) =>
      this.connect(phone, channel, account),
    )
    return true
  }

  /** Tells the other members, who then make an offer. A member who rejoins makes the offer instead. */
  join(channel: string, account: string, member: Member): void {
    const members = this.channels.get(channel) ?? new Map<string, Member>()
    this.channels.set(channel, members)
    const isBack = members.has(account)
    members.set(account, member)
    if (!isBack) this.tell(channel, account, { kind: 'joined' })
    else if (members.size > 1) member.hear({ kind: 'joined' })
  }

  tell(channel: string, from: string, signal: Signal): void {
    for (const [account, member] of this.channels.get(channel) ?? [])
      if (account !== from) member.hear(signal)
  }

  leave(channel: string, account: string, member: Member): void {
    const members = this.channels.get(channel)
    if (members?.get(account) !== member) return
    members.delete(account)
    if (members.size === 0) this.channels.delete(channel)
    this.tell(channel, account, { kind: 'left' })
  }

  has(channel: string): boolean {
    return this.channels.has(channel)
  }

  close(): void {
    for (const phone of this.sockets.clients) phone.terminate()
  }

  private connect(phone: WebSocket, channel: string, account: string) {
    const member = { hear: (signal: Signal) => phone.send(JSON.stringify(signal)) }
    phone.on('error', () => phone.terminate())
    phone.on('message', (data) =>
      this.tell(channel, account, JSON.parse((data as Buffer).toString()) as Signal),
    )
    phone.on('close', (code) => {
      const isBroken = code === 1006
      setTimeout(() => this.leave(channel, account, member), isBroken ? ABSENCE : 0).unref()
    })
    this.join(channel, account, member)
  }
}
