import sqlite3InitModule, {
  type Database,
  type SAHPoolUtil,
  type Sqlite3Static,
} from '@sqlite.org/sqlite-wasm'
import { expose, proxy, type ProxyMarked } from 'comlink'
import { reportErrorsTo } from '@/core/reportError'
import type { MessageSnapshot } from './MessageSnapshot'
import { MessageStore } from './MessageStore'
import { MessagesInUse } from './MessagesInUse'
import { Turns } from '@/core/Turns'

/** How long the files of a page that has just ended may take to come free. */
const PATIENCE = 2000

/** What the worker tells the page. */
export interface MessageListener {
  chatChanged(chatId: string): void
  failed(module: string, error: unknown): void
}

/** What another worker can do over a port of its own. */
export interface SnapshotReceiver {
  applySnapshot(snapshot: MessageSnapshot): Promise<void>
}

/** Owns the message files of all users of this phone and keeps one of them open. */
class MessageFiles {
  private pool?: Promise<SAHPoolUtil>
  private open?: { path: string; database: Database; store: MessageStore }
  private readonly turns = new Turns()

  /** Answers as soon as the worker runs. */
  greet(): void {}

  /** Takes the files; to be tried again when somebody else had them. */
  start(): Promise<SAHPoolUtil> {
    this.pool ??= takeFiles().catch((error: unknown) => {
      this.pool = undefined
      throw error
    })
    return this.pool
  }

  openFor(username: string, listener: MessageListener): Promise<MessageStore & ProxyMarked> {
    return this.turns.take(async () => {
      const pool = await this.start()
      const path = pathOf(username)
      if (this.open?.path !== path) {
        this.closeOpen()
        // The file itself, its log, and a journal while it is new.
        await pool.reserveMinimumCapacity(pool.getFileCount() + 3)
        reportErrorsTo((module, error) => listener.failed(module, error))
        const database = openDatabase(pool, path)
        try {
          const store = new MessageStore(database, (chatId) => listener.chatChanged(chatId))
          this.open = { path, database, store }
        } catch (error) {
          database.close()
          throw error
        }
      }
      return proxy(this.open.store)
    })
  }

  close(): Promise<void> {
    return this.turns.take(() => this.closeOpen())
  }

  delete(username: string): Promise<void> {
    return this.turns.take(async () => {
      const pool = await this.start()
      const path = pathOf(username)
      if (this.open?.path === path) this.closeOpen()
      for (const name of [path, `${path}-wal`, `${path}-journal`]) pool.unlink(name)
    })
  }

  /** The port belongs to the file that is open now and never reaches the next user's. */
  connect(port: MessagePort): Promise<void> {
    return this.turns.take(() => {
      if (!this.open) throw new Error('No message file is open.')
      const { store } = this.open
      const receiver: SnapshotReceiver = { applySnapshot: (it) => store.applySnapshot(it) }
      expose(receiver, port)
    })
  }

  private closeOpen(): void {
    this.open?.database.close()
    this.open = undefined
  }
}

/**
 * Two pages that reach for the files at once could each get half of them, so a lock decides. It is
 * held until the page ends.
 */
function takeFiles(): Promise<SAHPoolUtil> {
  const loading = sqlite3InitModule()
  return new Promise((resolve, reject) => {
    const own = async () => {
      resolve(await installFiles(await loading))
      await new Promise(() => {})
    }
    navigator.locks
      .request('messages', { signal: AbortSignal.timeout(PATIENCE) }, own)
      .catch((error: Error) => reject(error.name === 'TimeoutError' ? new MessagesInUse() : error))
  })
}

function installFiles(sqlite: Sqlite3Static): Promise<SAHPoolUtil> {
  const options = {
    name: 'messages',
    // Without this a failed start deletes every file.
    preserveOnInitFailure: true,
    forceReinitIfPreviouslyFailed: true,
  }
  return sqlite.installOpfsSAHPoolVfs(options)
}

function openDatabase(pool: SAHPoolUtil, path: string): Database {
  const database = new pool.OpfsSAHPoolDb(path)
  // Without shared memory a write-ahead log needs the exclusive lock first. Large pages make fewer
  // writes, which are what costs time here. Each commit is flushed, so that it outlives the battery.
  database.exec(`
    PRAGMA locking_mode = exclusive;
    PRAGMA page_size = 16384;
    PRAGMA cache_size = -16000;
    PRAGMA temp_store = memory;
    PRAGMA journal_mode = wal;
    PRAGMA synchronous = full`)
  return database
}

function pathOf(username: string): string {
  return `/${encodeURIComponent(username || 'chat')}.db`
}

const files = new MessageFiles()
// Begun before anybody signs in; whoever opens a file hears of a failure.
files.start().catch(() => {})
expose(files)

export type { MessageFiles }
