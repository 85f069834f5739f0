export type ServerName = 'rest' | 'documents' | 'files' | 'broker' | 'push' | 'outside' | 'codes'

export interface JournalEntry {
  server: ServerName
  /** Epoch milliseconds. */
  at: number
  [detail: string]: unknown
}

const longest = 20_000

/** What every server of the cloud received, in the order in which it came. */
export class Journal {
  private list: JournalEntry[] = []

  /** The entry that comes back may be completed later, for example with the answer. */
  add(server: ServerName, details: object): JournalEntry {
    const entry = { ...details, server, at: Date.now() }
    this.list.push(entry)
    if (this.list.length > longest) this.list.splice(0, longest / 10)
    return entry
  }

  entries(server?: ServerName): JournalEntry[] {
    return this.list.filter((entry) => !server || entry.server === server)
  }

  clear(): void {
    this.list = []
  }
}
