import { openDB, type DBSchema, type IDBPDatabase } from 'idb'

export type Key = string | number
/** Boxes of the account are kept apart, so that signing out finds them all without a list. */
export type Store = 'account' | 'phone'

interface Schema extends DBSchema {
  account: { key: [box: string, key: Key]; value: unknown }
  phone: { key: [box: string, key: Key]; value: unknown }
}

let opening: Promise<IDBPDatabase<Schema>> | undefined

export function boxDatabase(): Promise<IDBPDatabase<Schema>> {
  opening ??= openDB<Schema>('boxes', 1, {
    upgrade(database) {
      database.createObjectStore('account')
      database.createObjectStore('phone')
    },
  })
  return opening
}

/** All entries of one box: an array sorts after every number and text. */
export function rangeOf(box: string): IDBKeyRange {
  return IDBKeyRange.bound([box], [box, []])
}
