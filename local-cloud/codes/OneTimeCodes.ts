import { randomInt, randomUUID } from 'node:crypto'
import type { Journal } from '../Journal'

interface SentCode {
  to: string
  code: string
  /** Epoch ms. */
  at: number
}

/** ms that a code is valid. */
const LIFETIME = 600_000

/**
 * Codes that prove who owns a phone number or e-mail address. They aren't sent, only written to the
 * journal.
 */
export class OneTimeCodes {
  private readonly sent = new Map<string, SentCode>()
  private readonly proven = new Set<string>()
  private isOnConsole = false

  constructor(private readonly journal: Journal) {}

  /** Prints new codes, for people who try the app by hand. */
  showOnConsole(): void {
    this.isOnConsole = true
  }

  /**
   * Returns the id for checking the code. Older codes for the same number or address become invalid.
   */
  send(to: string, by: string, length = 6): string {
    for (const [id, older] of this.sent) if (older.to === to) this.sent.delete(id)
    const id = randomUUID()
    const code = String(randomInt(10 ** length)).padStart(length, '0')
    this.sent.set(id, { to, code, at: Date.now() })
    this.journal.add('codes', { to, by, code })
    if (this.isOnConsole) console.log(`The code for ${to} is ${code} (by ${by}).`)
    return id
  }

  /** Checks a code, which is valid once. Returns the number or address that it proves, or undefined. */
  take(id: string, code: string): string | undefined {
    const sent = this.sent.get(id)
    if (sent?.code !== code || Date.now() - sent.at > LIFETIME) return undefined
    this.sent.delete(id)
    this.proven.add(sent.to)
    return sent.to
  }

  /** Id of the code that was sent to this number or address. */
  idFor(to: string): string {
    return [...this.sent].find(([, sent]) => sent.to === to)?.[0] ?? ''
  }

  /** Whether a code has proven this number or address. Each proof can be used once. */
  takeProof(of: string): boolean {
    return this.proven.delete(of)
  }
}
