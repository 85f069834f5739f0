import { integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('id'),
  imei: text('imei'),
  label: text('label'),
  phonenumber: text('phonenumber'),
}

/** A person who may call the watch. */
export const WhiteListModel = record('WhiteListModel', fields)
export type WhiteListModel = RecordOf<typeof fields>
