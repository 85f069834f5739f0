import type { RecordKind } from '@/core/records/record'
import { decodeContent, encodeContent } from './messageContent'

/** Some messages carry a record as JSON. What others sent may be anything: then there is none. */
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
