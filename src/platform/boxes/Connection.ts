import { openDB, type DBSchema, type IDBPDatabase } from 'idb'

/** A database on the phone can't be opened. */
export class StorageError extends Error {
  override readonly name = 'StorageError'
}

/** Names of the errors that browsers throw when they have closed the connection. */
const CLOSED = ['InvalidStateError', 'AbortError', 'UnknownError']

/**
 * A database on the phone. It is opened when it is first needed, and again after a failure or when the
 * system has closed it.
 */
export class Connection<S extends DBSchema> {
  private opening?: Promise<IDBPDatabase<S>>

  constructor(
    private readonly name: string,
    private readonly create: (database: IDBPDatabase<S>) => void,
  ) {}

  /** Runs `question` on the database, and once more on a new connection if the old one was closed. */
  async ask<T>(question: (database: IDBPDatabase<S>) => Promise<T>): Promise<T> {
    const opening = this.open()
    const database = await opening
    try {
      return await question(database)
    } catch (error) {
      if (!(error instanceof Error) || !CLOSED.includes(error.name)) throw error
      this.forget(opening)
      return question(await this.open())
    }
  }

  private open(): Promise<IDBPDatabase<S>> {
    if (this.opening) return this.opening
    const opening = this.connect()
    this.opening = opening
    opening.catch(() => this.forget(opening))
    return opening
  }

  private async connect(): Promise<IDBPDatabase<S>> {
    try {
      return await openDB<S>(this.name, 1, { upgrade: this.create })
    } catch (cause) {
      throw new StorageError(`The database "${this.name}" can't be opened.`, { cause })
    }
  }

  private forget(opening: Promise<IDBPDatabase<S>>): void {
    if (this.opening === opening) this.opening = undefined
  }
}
