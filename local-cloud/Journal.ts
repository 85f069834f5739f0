export type ServerName = 'rest' | 'documents' | 'files' | 'broker' | 'push' | 'outside' | 'codes'

export interface JournalEntry {
  server: ServerName
  /** Epoch ms. */
  at: number
  [detail: string]: unknown
}

/** Number of entries that are kept. */
const longest = 20_000

/** Everything that the cloud's servers have received, oldest first. */
export class Journal {
  private list: JournalEntry[] = []

  /** The returned entry can be completed later, for example with the response. */
  add(server: ServerName, details: object): JournalEntry {
    const entry = { ...details, server, at: Date.now() }
    this.list.push(entry)
    if (this.list.length > longest) this.list.splice(0, longest / 10)
    return entry
  }

  entries(server?: ServerName): JournalEntry[] {
    return this.list.filter((entry) => !server || entry.server === server)
  }

  /** The requests to this path of the app's own server. */
  requestsTo(path: string, method?: string): JournalEntry[] {
    return this.entries('rest').filter(
      (entry) => entry.path === path && (!method || entry.method === method),
    )
  }

  clear(): void {
    this.list = []
  }
}
