import {
  arrayRemove,
  arrayUnion,
  Bytes,
  deleteField,
  increment,
  Timestamp,
} from 'firebase/firestore'
import { isOperation, operationOf, type Data } from './documentTypes'

/** Converts the client's own types, since only plain values can be sent to another thread. */
export function fromClient(value: unknown): unknown {
  if (value instanceof Timestamp) return value.toDate()
  if (value instanceof Bytes) return value.toUint8Array()
  if (Array.isArray(value)) return value.map(fromClient)
  return isPlainObject(value) ? mapValues(value, fromClient) : value
}

export function toClient(value: unknown): unknown {
  if (isOperation(value)) {
    const operation = operationOf(value)
    if (operation === 'removeField') return deleteField()
    if ('by' in value) return increment(value.by)
    const items = 'items' in value ? value.items.map(toClient) : []
    return operation === 'addToList' ? arrayUnion(...items) : arrayRemove(...items)
  }
  if (value instanceof Uint8Array) return Bytes.fromUint8Array(value)
  if (Array.isArray(value)) return value.map(toClient)
  return isPlainObject(value) ? mapValues(value, toClient) : value
}

function isPlainObject(value: unknown): value is Data {
  return typeof value === 'object' && value?.constructor === Object
}

function mapValues(data: Data, change: (value: unknown) => unknown): Data {
  return Object.fromEntries(Object.entries(data).map(([key, value]) => [key, change(value)]))
}
