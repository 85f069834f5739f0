import { Aedes, type Client } from 'aedes'
import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { createWebSocketStream, WebSocketServer } from 'ws'
import type { Journal } from '../Journal'

/** The MQTT broker between the phones and the watches. */
export class Broker {
  readonly username = 'quiro-app'
  readonly password = 'quiro-local'

  private readonly sockets = new WebSocketServer({ noServer: true })
  private readonly aedes = new Aedes({
    authenticate: (client, username, password, done) => {
      const isKnown = username === this.username && password?.toString() === this.password
      this.note('connect', client, { username, isKnown })
      done(null, isKnown)
    },
    // Aedes handles packets concurrently. Without this delay, a topic that is unsubscribed and at once
    // subscribed again ends up unsubscribed.
    authorizeSubscribe: (_client, subscription, done) => setImmediate(done, null, subscription),
  })

  constructor(private readonly journal: Journal) {
    this.aedes.on('subscribe', (subscriptions, client) =>
      this.note('subscribe', client, { topics: subscriptions.map(({ topic }) => topic) }),
    )
    this.aedes.on('unsubscribe', (topics, client) => this.note('unsubscribe', client, { topics }))
    this.aedes.on('clientDisconnect', (client) => this.note('disconnect', client, {}))
    this.aedes.on('publish', ({ topic, payload, qos, retain }, client) => {
      if (client) this.note('publish', client, { topic, payload: payload.toString(), qos, retain })
    })
  }

  open(): Promise<void> {
    return this.aedes.listen()
  }

  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): boolean {
    if (!request.url?.startsWith('/mqtt')) return false
    this.sockets.handleUpgrade(request, socket, head, (webSocket) => {
      const stream = createWebSocketStream(webSocket)
      stream.on('error', () => webSocket.terminate())
      this.aedes.handle(stream, request)
    })
    return true
  }

  /** For the watches, which run in the same process. */
  listen(topic: string, hear: (topic: string, payload: string) => void): void {
    this.aedes.subscribe(
      topic,
      (packet, done) => {
        hear(packet.topic, packet.payload.toString())
        done()
      },
      () => {},
    )
  }

  publish(topic: string, payload: object): void {
    const packet = { cmd: 'publish', dup: false, retain: false, qos: 2, topic } as const
    this.aedes.publish({ ...packet, payload: JSON.stringify(payload) }, () => {})
  }

  /** Disconnects every phone, as a restart of the broker does. */
  disconnectAll(): void {
    for (const client of this.sockets.clients) client.terminate()
  }

  close(): void {
    this.disconnectAll()
    this.aedes.close()
  }

  private note(what: string, client: Client | null, details: object) {
    this.journal.add('broker', { what, client: client?.id, ...details })
  }
}
