import { integer, name, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('id', 0),
  username: text('username', 1),
  email: text('email', 2),
  fullname: name('fullname', 3),
  phoneNumber: text('phoneNumber', 4),
}

/** One parent of a child. */
export const Parents = record('Parents', fields, 4)
export type Parents = RecordOf<typeof fields>
