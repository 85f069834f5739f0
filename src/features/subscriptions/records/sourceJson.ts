import { nested } from '@/core/records/fields'
import { record } from '@/core/records/record'

/** An object from the payment provider. The app keeps only that it exists, not its content. */
export const emptyRecord = (name: string, key: string) =>
  nested(record(name, {}), key).leftOutWhenAbsent()

export const sourceJson = (owner: string) => emptyRecord(`${owner}SourceJson`, 'source_json')
