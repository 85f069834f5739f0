import { Preferences } from '@capacitor/preferences'
import { observable, runInAction } from 'mobx'
import { reportError } from '@/core/reportError'
import { Queue } from '@/core/Queue'
import { StorageError } from '../boxes/Connection'
import { seal, unseal } from './secrets'

type Value = string | number | boolean

/**
 * The phone's key-value file. It is loaded as a whole, so that reading needs no `await`. The values are
 * observable, and those that can't be stored stay in memory until the app is closed.
 */
export class SharedPreferences {
  private readonly values = observable.map<string, Value>()
  private readonly unreadable = new Set<string>()
  private readonly queue = new Queue()

  static async open(): Promise<SharedPreferences> {
    const preferences = new SharedPreferences()
    const keys = await storedKeys()
    const stored = await Promise.all(keys.map(read))
    runInAction(() => {
      stored.forEach((value, index) => {
        const key = keys[index]!
        if (value === undefined) preferences.unreadable.add(key)
        else preferences.values.set(key, value)
      })
    })
    return preferences
  }

  text(key: string): string {
    return this.read(key, '')
  }

  flag(key: string, whenAbsent = false): boolean {
    return this.read(key, whenAbsent)
  }

  integer(key: string): number {
    return this.read(key, 0)
  }

  /** Whether there is a stored value that couldn't be decrypted at the start. */
  isUnreadable(key: string): boolean {
    return this.unreadable.has(key)
  }

  /** The new value can be read at once. Resolves when it is stored; a failure is only reported. */
  async set(key: string, value: Value, { isSecret = false } = {}): Promise<void> {
    this.unreadable.delete(key)
    runInAction(() => this.values.set(key, value))
    const text = JSON.stringify(value)
    await this.change(async () =>
      Preferences.set({ key, value: isSecret ? await seal(text) : text }),
    )
  }

  async remove(key: string): Promise<void> {
    this.unreadable.delete(key)
    runInAction(() => this.values.delete(key))
    await this.forget(key)
  }

  /** Deletes the stored value, but keeps it in memory until the app is closed. */
  async forget(key: string): Promise<void> {
    await this.change(() => Preferences.remove({ key }))
  }

  /** Removes the values whose keys begin with `start`. */
  async removeAll(start: string): Promise<void> {
    const keys = [...this.values.keys()].filter((key) => key.startsWith(start))
    await Promise.all(keys.map((key) => this.remove(key)))
  }

  /**
   * Makes one change after the other: encryption takes time, so a later value could otherwise be stored
   * first.
   */
  private async change(write: () => Promise<void>): Promise<void> {
    try {
      await this.queue.add(write)
    } catch (error) {
      reportError('SharedPreferences', error)
    }
  }

  /** Returns `whenAbsent` also for a value of another type. */
  private read<T extends Value>(key: string, whenAbsent: T): T {
    const value = this.values.get(key)
    return typeof value === typeof whenAbsent ? (value as T) : whenAbsent
  }
}

async function storedKeys(): Promise<string[]> {
  try {
    return (await Preferences.keys()).keys
  } catch (error) {
    reportError('SharedPreferences', error)
    return []
  }
}

/**
 * Resolves to undefined if the value can't be read. Rejects if the phone's key isn't available now: it
 * would be unknown who is signed in.
 */
async function read(key: string): Promise<Value | undefined> {
  try {
    const { value } = await Preferences.get({ key })
    return value === null ? undefined : (JSON.parse(await unseal(value)) as Value)
  } catch (error) {
    if (error instanceof StorageError) throw error
    return undefined
  }
}
