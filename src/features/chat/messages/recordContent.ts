import type { RecordKind } from '@/core/records/record'
import { decodeContent, encodeContent } from './messageContent'

/**
 * Reads the record that some messages contain as JSON. Undefined if it is unreadable, since others may
 * send anything.
 */
export function readRecord<T>(kind: RecordKind<T>, content: string): T | undefined {
  try {
    return kind.fromJson(JSON.parse(decodeContent(content)))
  } catch {
    return undefined
  }
}

export function writeRecord<T>(kind: RecordKind<T>, value: T): string {
  return encodeContent(JSON.stringify(kind.toJson(value)))
}
