import { randomUUID } from 'node:crypto'
import type { ServerResponse } from 'node:http'

export interface Stream {
  receive(message: object): void
  close(): void
}

interface Numbered {
  number: number
  text: string
}

/**
 * ms after which an open response is closed. The client then reconnects and says what it has received.
 */
const longestAnswer = 25_000
/** ms without an open response after which the client counts as gone. */
const longestAbsence = 60_000

/**
 * A session that survives broken connections. Messages to the client are numbered and kept until it has
 * received them. Messages that the client sends again are ignored.
 */
export class Channel {
  readonly id = randomUUID()
  private readonly stream: Stream
  private kept: Numbered[] = []
  private lastNumber = 0
  private awaited = 0
  private answer?: ServerResponse
  private isLongPoll = false
  private timer?: NodeJS.Timeout

  constructor(
    makeStream: (send: (messages: object[]) => void) => Stream,
    private readonly onClose: () => void,
  ) {
    this.stream = makeStream((messages) => this.send(messages))
    this.awaitReturn()
  }

  /**
   * For the response to each POST: whether the client is listening, the last number sent, and the bytes
   * that the client hasn't confirmed.
   */
  get state(): number[] {
    const underWay = this.kept.reduce((total, { text }) => total + text.length, 0)
    return [this.answer ? 1 : 0, this.lastNumber, underWay]
  }

  receive(form: URLSearchParams): void {
    const offset = Number(form.get('ofs') ?? 0)
    for (const [name, text] of form) {
      const place = /^req(\d+)___data__$/.exec(name)?.[1]
      if (place === undefined || offset + Number(place) < this.awaited) continue
      this.awaited = offset + Number(place) + 1
      this.stream.receive(JSON.parse(text) as object)
    }
  }

  /** The client has received everything up to this number. */
  forget(number: number): void {
    this.kept = this.kept.filter((message) => message.number > number)
  }

  listen(answer: ServerResponse, isLongPoll: boolean): void {
    this.answer?.end()
    this.answer = answer
    this.isLongPoll = isLongPoll
    clearTimeout(this.timer)
    this.timer = setTimeout(() => this.rest(), longestAnswer)
    answer.on('close', () => {
      if (this.answer === answer) this.awaitReturn()
    })
    answer.flushHeaders()
    this.write(this.kept)
  }

  close(): void {
    clearTimeout(this.timer)
    this.answer?.end()
    this.answer = undefined
    this.stream.close()
    this.onClose()
  }

  /** Closes the open response with an empty message. */
  private rest() {
    const number = ++this.lastNumber
    const noop = { number, text: JSON.stringify([number, ['noop']]) }
    this.kept.push(noop)
    this.write([noop])
    this.endAnswer()
  }

  private endAnswer() {
    this.answer?.end()
    this.awaitReturn()
  }

  private awaitReturn() {
    this.answer = undefined
    clearTimeout(this.timer)
    this.timer = setTimeout(() => this.close(), longestAbsence)
  }

  private send(messages: object[]) {
    const numbered = messages.map((message) => {
      const number = ++this.lastNumber
      return { number, text: toAscii(JSON.stringify([number, [message]])) }
    })
    this.kept.push(...numbered)
    this.write(numbered)
  }

  private write(messages: Numbered[]) {
    if (!this.answer || !messages.length) return
    this.answer.write(frame(`[${messages.map(({ text }) => text).join()}]`))
    if (this.isLongPoll) this.endAnswer()
  }
}

export const frame = (text: string) => `${text.length}\n${text}`

/**
 * The length in front of a message counts bytes, but the client reads it as characters. In ASCII both
 * are the same.
 */
const toAscii = (json: string) =>
  json.replace(/[^\0-\x7f]/g, (unit) => `\\u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`)
