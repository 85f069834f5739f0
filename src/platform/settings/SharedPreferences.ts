import { Preferences } from '@capacitor/preferences'
import { observable, runInAction } from 'mobx'
import { reportError } from '@/core/reportError'
import { Queue } from '@/core/Queue'
import { StorageError } from '../boxes/Connection'
import { seal, unseal } from './secrets'

type Value = string | number | boolean

/**
 * The phone's key-value file. All of it is read once, so that reading needs no waiting; what reads
 * it inside a page is drawn again when a value changes. What the phone can't store holds until the
 * app ends.
 */
export class SharedPreferences {
  private readonly values = observable.map<string, Value>()
  private readonly unreadable = new Set<string>()
  private readonly turns = new Queue()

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

  /** Whether the phone has something stored that couldn't be opened at the start. */
  isUnreadable(key: string): boolean {
    return this.unreadable.has(key)
  }

  /** The new value can be read at once; the promise ends when the file has it, or can't take it. */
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

  /** The value holds until the app ends, and not a moment longer. */
  async forget(key: string): Promise<void> {
    await this.change(() => Preferences.remove({ key }))
  }

  /** Removes the values whose keys begin in this way. */
  async removeAll(start: string): Promise<void> {
    const keys = [...this.values.keys()].filter((key) => key.startsWith(start))
    await Promise.all(keys.map((key) => this.remove(key)))
  }

  /** Sealing takes its time, so a later change would otherwise come before an earlier one. */
  private async change(write: () => Promise<void>): Promise<void> {
    try {
      await this.turns.add(write)
    } catch (error) {
      reportError('SharedPreferences', error)
    }
  }

  /** A value of another type reads as if it were absent. */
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
 * What can't be read counts as absent. But where the phone doesn't give its key just now, nobody can
 * tell who is signed in.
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
