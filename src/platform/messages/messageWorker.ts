import sqlite3InitModule, { type SAHPoolUtil, type Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import { expose, proxy, type ProxyMarked } from 'comlink'
import { reportErrorsTo } from '@/core/reportError'
import { eraseFile, MessageFile } from './MessageFile'
import type { MessageSnapshot } from './MessageSnapshot'
import type { MessageStore } from './MessageStore'
import { MessagesInUse } from './MessagesInUse'
import { Turns } from '@/core/Turns'

/** How long the files of a page that has just ended may take to come free. */
const PATIENCE = 2000

/** What the worker tells the page. */
export interface MessageListener {
  chatChanged(chatId: string): void
  /** The file was damaged, and holds only what waits to be sent. */
  madeAnew(): void
  failed(module: string, error: unknown): void
}

/** What another worker can do over a port of its own. */
export interface SnapshotReceiver {
  applySnapshot(snapshot: MessageSnapshot): Promise<void>
}

/** Owns the message files of all users of this phone and keeps one of them open. */
class MessageFiles {
  private pool?: Promise<SAHPoolUtil>
  private open?: MessageFile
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
        this.open = new MessageFile(
          pool,
          path,
          (chatId) => listener.chatChanged(chatId),
          () => listener.madeAnew(),
        )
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
      eraseFile(pool, path)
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
    this.open?.close()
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

function pathOf(username: string): string {
  return `/${encodeURIComponent(username || 'chat')}.db`
}

const files = new MessageFiles()
// Begun before anybody signs in; whoever opens a file hears of a failure.
files.start().catch(() => {})
expose(files)

export type { MessageFiles }
