import type { DBSchema, IDBPObjectStore } from 'idb'
import { Connection } from './Connection'

export type Key = string | number
/** Boxes of the account have a store of their own, so that signing out can empty it without a list. */
export type Store = 'account' | 'phone'

interface Schema extends DBSchema {
  account: { key: [box: string, key: Key]; value: unknown }
  phone: { key: [box: string, key: Key]; value: unknown }
}

export type WritableStore = IDBPObjectStore<Schema, [Store], Store, 'readwrite'>

export const boxDatabase = new Connection<Schema>('boxes', (database) => {
  database.createObjectStore('account')
  database.createObjectStore('phone')
})

/** All entries of one box. In IndexedDB, an array sorts after every number and string. */
export function rangeOf(box: string): IDBKeyRange {
  return IDBKeyRange.bound([box], [box, []])
}
