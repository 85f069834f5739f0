import { reportError } from '@/core/reportError'
import type { Kind } from '@/core/records/kinds'
import { boxDatabase, rangeOf, type Key, type Store } from './boxDatabase'

/** A box's name, what it holds, and whether it goes with the account or stays on the phone. */
export interface BoxDeclaration<T> {
  readonly name: string
  readonly store: Store
  readonly kind: Kind<T>
}

/** A named, persistent set of entries. All of it is read on opening, so that reading needs no waiting. */
export class Box<T> {
  private isClosed = false

  private constructor(
    private readonly declaration: BoxDeclaration<T>,
    private entries: Map<Key, T>,
  ) {}

  static async open<T>(declaration: BoxDeclaration<T>): Promise<Box<T>> {
    const { name, store, kind } = declaration
    const database = await boxDatabase()
    const transaction = database.transaction(store)
    const [keys, values] = await Promise.all([
      transaction.store.getAllKeys(rangeOf(name)),
      transaction.store.getAll(rangeOf(name)),
    ])
    const entries = new Map<Key, T>()
    keys.forEach(([, key], index) => {
      try {
        entries.set(key, kind.fromBox(values[index], `${name}.${key}`))
      } catch (error) {
        // One damaged entry costs itself, not the box.
        reportError('Box.open', error)
      }
    })
    return new Box(declaration, entries)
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

  async put(key: Key, value: T): Promise<void> {
    if (this.isClosed) return
    this.entries.set(key, value)
    const { name, store, kind } = this.declaration
    await (await boxDatabase()).put(store, kind.toBox(value), [name, key])
  }

  async delete(key: Key): Promise<void> {
    if (this.isClosed) return
    this.entries.delete(key)
    const { name, store } = this.declaration
    await (await boxDatabase()).delete(store, [name, key])
  }

  /** Puts a whole new list in place of everything, in one step: no reader ever sees half of it. */
  async replaceAll(items: T[]): Promise<void> {
    if (this.isClosed) return
    this.entries = new Map(items.map((item, index) => [index, item]))
    const { name, store, kind } = this.declaration
    const transaction = (await boxDatabase()).transaction(store, 'readwrite')
    await Promise.all([
      transaction.store.delete(rangeOf(name)),
      ...items.map((item, index) => transaction.store.put(kind.toBox(item), [name, index])),
      transaction.done,
    ])
  }

  /** Whoever still holds the box after its end reads nothing and writes nothing. */
  close(): void {
    this.isClosed = true
    this.entries = new Map()
  }
}
