import type { Stream } from './Channel'
import { DatabaseRefusal } from './Refusal'
import type { Write } from './Write'

/** Applies the writes of one client in order, with a response for each. */
export class WriteStream implements Stream {
  private answered = 0
  private isBroken = false

  constructor(
    private readonly commit: (writes: Write[]) => object,
    private readonly send: (messages: object[]) => void,
  ) {}

  receive({ writes = [] }: { writes?: Write[] }): void {
    // After a refusal the client opens a new stream and sends the later writes again.
    if (this.isBroken) return
    const streamToken = Buffer.from(String(++this.answered)).toString('base64')
    if (this.answered === 1) return this.send([{ streamId: '1', streamToken }])
    try {
      this.send([{ streamToken, ...this.commit(writes) }])
    } catch (error) {
      if (!(error instanceof DatabaseRefusal)) throw error
      this.isBroken = true
      this.send([error.answer])
    }
  }

  close(): void {}
}
