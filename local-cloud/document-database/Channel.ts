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

/** An answer that stays open ends after this time, and the client comes back with what it has seen. */
const longestAnswer = 25_000
/** A client that has no answer open for so long is gone. */
const longestAbsence = 60_000

/**
 * A conversation that outlives its connections: messages to the client are numbered and kept
 * until it has seen them, and messages from it count once, however often they arrive.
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

  /** For the answer to each POST: is the client listening, what was sent last, how much is under way. */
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

  /** The client has seen everything up to this number. */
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

  /** Ends the open answer with a message that says nothing. */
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

/** The client counts characters where the frame counts bytes: in ASCII both are the same. */
const toAscii = (json: string) =>
  json.replace(/[^\0-\x7f]/g, (unit) => `\\u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`)
