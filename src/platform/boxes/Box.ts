import { reportError } from '@/core/reportError'
import type { Kind } from '@/core/records/kinds'
import { Queue } from '@/core/Queue'
import { sealBytes, unsealBytes } from '../settings/secrets'
import { boxDatabase, rangeOf, type Key, type Store, type WritableStore } from './boxDatabase'
import { StorageError } from './Connection'
import { fromStoredText, toStoredText } from './storedText'

/**
 * A box's name, the kind of its values, and whether it is deleted with the account or stays on the
 * phone.
 */
export interface BoxDeclaration<T> {
  readonly name: string
  readonly store: Store
  readonly kind: Kind<T>
}

/**
 * A named map that is kept on the phone. It is loaded as a whole, so that `get` needs no `await`.
 * Entries that can't be stored stay in memory until the app is closed.
 */
export class Box<T> {
  private entries = new Map<Key, T>()
  private reading?: Promise<void>
  private isClosed = false
  private readonly queue = new Queue()

  constructor(private readonly declaration: BoxDeclaration<T>) {}

  /** Loads the stored entries. If that fails, the next call tries again. */
  read(): Promise<void> {
    if (this.reading) return this.reading
    const reading = this.readStored().then(
      (stored) => {
        // After `replaceAll` or `close` the stored entries are outdated.
        if (this.reading === reading) this.entries = new Map([...stored, ...this.entries])
      },
      (error: unknown) => {
        if (this.reading === reading) this.reading = undefined
        reportError('Box.read', error)
      },
    )
    this.reading = reading
    return reading
  }

  get isEmpty(): boolean {
    return this.entries.size === 0
  }

  get values(): T[] {
    return [...this.entries.values()]
  }

  get(key: Key): T | undefined {
    return this.entries.get(key)
  }

  /** Resolves when the entry is stored. A failure is only reported. */
  put(key: Key, value: T): Promise<void> {
    return this.store(key, value).catch(report)
  }

  /** Like `put`, but rejects if the entry can't be stored. */
  async store(key: Key, value: T): Promise<void> {
    if (this.isClosed) return
    this.entries.set(key, value)
    await this.change([value], (store, [stored]) => store.put(stored, [this.name, key]))
  }

  async delete(key: Key): Promise<void> {
    if (this.isClosed) return
    this.entries.delete(key)
    await this.change([], (store) => store.delete([this.name, key])).catch(report)
  }

  /** Deletes the entries whose keys begin with `start`. */
  async deleteAll(start: string): Promise<void> {
    const keys = [...this.entries.keys()].filter((key) => String(key).startsWith(start))
    await Promise.all(keys.map((key) => this.delete(key)))
  }

  /** Replaces all entries by a list, in one transaction, so that nobody reads half of it. */
  async replaceAll(items: T[]): Promise<void> {
    if (this.isClosed) return
    this.reading = Promise.resolve()
    this.entries = new Map(items.map((item, index) => [index, item]))
    await this.change(items, (store, stored) =>
      Promise.all([
        store.delete(rangeOf(this.name)),
        ...stored.map((value, index) => store.put(value, [this.name, index])),
      ]),
    ).catch(report)
  }

  /** From now on the box is empty and ignores writes, since others may still hold it. */
  close(): void {
    this.isClosed = true
    this.reading = Promise.resolve()
    this.entries = new Map()
  }

  private get name(): string {
    return this.declaration.name
  }

  private async readStored(): Promise<Map<Key, T>> {
    const { store, kind } = this.declaration
    const [keys, values] = await boxDatabase.ask((database) => {
      const transaction = database.transaction(store)
      const range = rangeOf(this.name)
      return Promise.all([transaction.store.getAllKeys(range), transaction.store.getAll(range)])
    })
    const entries = keys.map(async ([, key], index): Promise<[Key, T][]> => {
      try {
        const value = values[index]
        // Older versions of the app stored entries unencrypted.
        const opened = isSealed(value) ? fromStoredText(await unsealBytes(value)) : value
        return [[key, kind.fromBox(opened, `${this.name}.${key}`)]]
      } catch (error) {
        if (error instanceof StorageError) throw error
        // A damaged entry is skipped, so that the others can be read.
        reportError('Box.read', error)
        return []
      }
    })
    return new Map((await Promise.all(entries)).flat())
  }

  /**
   * Makes one change after the other. Entries of the account are encrypted before the transaction
   * begins, since it would close while waiting for that.
   */
  private change(
    values: T[],
    write: (store: WritableStore, stored: unknown[]) => Promise<unknown>,
  ): Promise<void> {
    const { store, kind } = this.declaration
    const isSecret = store === 'account'
    const plain = values.map((value) => {
      const stored = kind.toBox(value)
      return isSecret ? toStoredText(stored) : stored
    })
    return this.queue.add(async () => {
      const stored = isSecret ? await Promise.all((plain as string[]).map(sealBytes)) : plain
      await boxDatabase.ask(async (database) => {
        if (this.isClosed) return
        const transaction = database.transaction(store, 'readwrite')
        await Promise.all([write(transaction.store, stored), transaction.done])
      })
    })
  }
}

const isSealed = (value: unknown) => value instanceof ArrayBuffer

function report(error: unknown): void {
  reportError('Box.write', error)
}
