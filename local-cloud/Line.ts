import { connect, createServer, type AddressInfo, type Socket } from 'node:net'
import { once } from 'node:events'

/** One phone's own line to the cloud, which can be cut without touching the other phones. */
export class Line {
  private readonly sockets = new Set<Socket>()
  private isCut = false

  private readonly server = createServer((phone) => {
    if (this.isCut) return phone.destroy()
    const cloud = connect(this.cloudPort, '127.0.0.1')
    for (const [socket, other] of [
      [phone, cloud],
      [cloud, phone],
    ] as const) {
      this.sockets.add(socket)
      socket.setNoDelay(true)
      socket.on('error', () => other.destroy())
      socket.on('close', () => {
        this.sockets.delete(socket)
        other.destroy()
      })
      socket.pipe(other)
    }
  })

  private constructor(private readonly cloudPort: number) {}

  static async to(cloudPort: number): Promise<Line> {
    const line = new Line(cloudPort)
    line.server.listen(0, '127.0.0.1')
    await once(line.server, 'listening')
    return line
  }

  get url(): string {
    return `http://127.0.0.1:${(this.server.address() as AddressInfo).port}`
  }

  cut(): void {
    this.isCut = true
    for (const socket of this.sockets) socket.destroy()
  }

  restore(): void {
    this.isCut = false
  }

  close(): void {
    this.cut()
    this.server.close()
  }
}
