import { text } from '@/core/records/fields'
import { record } from '@/core/records/record'
import { decodeContent } from './messageContent'
import { readRecord } from './recordContent'

const CustomContent = record('CustomContent', { message: text('message').required() })

/** The text in the record of a custom message, or the whole content if it isn't such a record. */
export function customMessage(content: string): string {
  return readRecord(CustomContent, content)?.message ?? decodeContent(content)
}
