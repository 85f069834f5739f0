import { randomInt, randomUUID } from 'node:crypto'
import type { Journal } from '../Journal'

interface SentCode {
  to: string
  code: string
  /** Epoch milliseconds. */
  at: number
}

const LIFETIME = 600_000

/** Codes that prove whose a number or an address is. Nothing is sent: the journal has them. */
export class OneTimeCodes {
  private readonly sent = new Map<string, SentCode>()
  private readonly proven = new Set<string>()
  private isOnConsole = false

  constructor(private readonly journal: Journal) {}

  /** For people who try the app by hand. */
  showOnConsole(): void {
    this.isOnConsole = true
  }

  /** Ends with the id under which the code is checked. Older codes to the same place are over. */
  send(to: string, by: string, length = 6): string {
    for (const [id, older] of this.sent) if (older.to === to) this.sent.delete(id)
    const id = randomUUID()
    const code = String(randomInt(10 ** length)).padStart(length, '0')
    this.sent.set(id, { to, code, at: Date.now() })
    this.journal.add('codes', { to, by, code })
    if (this.isOnConsole) console.log(`The code for ${to} is ${code} (by ${by}).`)
    return id
  }

  /** The place that the right code proves, or nothing. A code counts once. */
  take(id: string, code: string): string | undefined {
    const sent = this.sent.get(id)
    if (sent?.code !== code || Date.now() - sent.at > LIFETIME) return undefined
    this.sent.delete(id)
    this.proven.add(sent.to)
    return sent.to
  }

  /** The id of the code that is on its way to this place. */
  idFor(to: string): string {
    return [...this.sent].find(([, sent]) => sent.to === to)?.[0] ?? ''
  }

  /** Whether somebody has shown to own this place; a proof counts once, too. */
  takeProof(of: string): boolean {
    return this.proven.delete(of)
  }
}
