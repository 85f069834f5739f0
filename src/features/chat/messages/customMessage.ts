import { text } from '@/core/records/fields'
import { record } from '@/core/records/record'
import { decodeContent } from './messageContent'
import { readRecord } from './recordContent'

const CustomContent = record('CustomContent', { message: text('message').required() })

/** The words in a custom message; where there are none, the message as it came. */
export function customMessage(content: string): string {
  return readRecord(CustomContent, content)?.message ?? decodeContent(content)
}
