import { nested } from '@/core/records/fields'
import { record } from '@/core/records/record'

/** An object of the payment provider, of which the app only keeps that it was there. */
export const emptyRecord = (name: string, key: string) =>
  nested(record(name, {}), key).leftOutWhenAbsent()

export const sourceJson = (owner: string) => emptyRecord(`${owner}SourceJson`, 'source_json')
