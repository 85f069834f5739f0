import type { Database, SAHPoolUtil, SQLite3Error } from '@sqlite.org/sqlite-wasm'
import { reportError } from '@/core/reportError'
import { columnNames, type MessageRow } from './MessageRow'
import { MessageStore } from './MessageStore'

/** The file couldn't be opened again, or a transaction that never ended stands in the way. */
const LOGIC_ERROR = 1
const IO_ERROR = 10
const CORRUPT = 11
const CANT_OPEN = 14
const NO_DATABASE = 26
const troubles = [LOGIC_ERROR, IO_ERROR, CORRUPT, CANT_OPEN, NO_DATABASE]

/**
 * One user's message file. After an error of the phone's storage it is opened anew, and what has
 * failed is done again. Only a file that is still damaged then is made anew.
 */
export class MessageFile {
  /** As others know it: they needn't hear of what a second try has mended. */
  readonly store: MessageStore
  private database: Database
  private isClosed = false
  /** What waited in a damaged file, until the new one has it. */
  private saved: readonly MessageRow[] = []

  constructor(
    private readonly pool: SAHPoolUtil,
    readonly path: string,
    private readonly onChange: (chatId: string) => void,
    /** What the server has is to be fetched again. */
    private readonly tellMadeAnew: () => void,
  ) {
    this.database = this.openFile()
    const store = this.openStore()
    this.store = new Proxy(store, {
      get: (target, name) => {
        const member: unknown = Reflect.get(target, name)
        if (typeof member !== 'function') return member
        // Snapshots keep their order, and so try again in their own turn.
        if (name === 'applySnapshot') return member.bind(target) as unknown
        return (...given: unknown[]) => this.attempt(target, () => member.apply(target, given))
      },
    })
  }

  close(): void {
    this.isClosed = true
    this.database.close()
  }

  private openFile(): Database {
    try {
      return openDatabase(this.pool, this.path)
    } catch (error) {
      if (!isDamage(error)) throw error
      // Not even its beginning can be read.
      reportError('MessageFile.open', error)
      eraseFile(this.pool, this.path)
      this.tellMadeAnew()
      return openDatabase(this.pool, this.path)
    }
  }

  private openStore(): MessageStore {
    const open = (): MessageStore =>
      new MessageStore(this.database, this.onChange, (work) => this.attempt(store, work))
    let store: MessageStore
    try {
      store = open()
    } catch (error) {
      if (!isDamage(error)) {
        this.database.close()
        throw error
      }
      this.replace()
      store = open()
    }
    this.fill(store)
    return store
  }

  private async attempt<T>(store: MessageStore, work: () => T | Promise<T>): Promise<T> {
    const { database } = this
    try {
      return await work()
    } catch (error) {
      if (this.isClosed || !troubles.includes(codeOf(error))) throw error
      reportError('MessageFile', error)
      // Something else may have met the same trouble first.
      if (database === this.database) this.openAnew(store)
    }
    try {
      return await work()
    } catch (error) {
      if (!isDamage(error)) throw error
      this.makeAnew(store)
      return work()
    }
  }

  private openAnew(store: MessageStore): void {
    this.database.close()
    this.database = this.openFile()
    try {
      store.use(this.database)
      this.fill(store)
    } catch (error) {
      if (!isDamage(error)) throw error
      this.makeAnew(store)
    }
  }

  private makeAnew(store: MessageStore): void {
    this.replace()
    store.use(this.database)
    this.fill(store)
  }

  /** Puts an empty file in the damaged one's place. */
  private replace(): void {
    this.saved = [...this.saved, ...unsentIn(this.database)]
    this.database.close()
    eraseFile(this.pool, this.path)
    this.tellMadeAnew()
    this.database = openDatabase(this.pool, this.path)
  }

  private fill(store: MessageStore): void {
    if (this.saved.length > 0) store.takeOver(this.saved)
    this.saved = []
  }
}

export function eraseFile(pool: SAHPoolUtil, path: string): void {
  for (const name of [path, `${path}-wal`, `${path}-journal`]) pool.unlink(name)
}

function openDatabase(pool: SAHPoolUtil, path: string): Database {
  const database = new pool.OpfsSAHPoolDb(path)
  // Without shared memory a write-ahead log needs the exclusive lock first. Large pages make fewer
  // writes, which are what costs time here. Each commit is flushed, so that it outlives the battery.
  const settings = `
    PRAGMA locking_mode = exclusive;
    PRAGMA page_size = 16384;
    PRAGMA cache_size = -16000;
    PRAGMA temp_store = memory;
    PRAGMA journal_mode = wal;
    PRAGMA synchronous = full`
  try {
    database.exec(settings)
    return database
  } catch (error) {
    database.close()
    throw error
  }
}

/** As far as they can be read: the way by the index may be open where that through the table isn't. */
function unsentIn(database: Database): MessageRow[] {
  const rows = new Map<string, MessageRow>()
  for (const way of ['INDEXED BY UnsentMessage', 'NOT INDEXED']) {
    try {
      database.exec({
        sql: `SELECT * FROM ChatMessageTable ${way} WHERE isDelivered IS NOT 1`,
        rowMode: 'object',
        callback: (row) => {
          // Earlier versions had fewer columns.
          const values = columnNames.map((name) => [name, row[name] ?? null])
          const message = Object.fromEntries(values) as MessageRow
          rows.set(`${message.chatID} ${message.docId}`, message)
        },
      })
    } catch (error) {
      reportError('MessageFile.unsent', error)
    }
  }
  return [...rows.values()]
}

const codeOf = (error: unknown): number => ((error as SQLite3Error).resultCode ?? 0) & 0xff

const isDamage = (error: unknown): boolean => [CORRUPT, NO_DATABASE].includes(codeOf(error))
