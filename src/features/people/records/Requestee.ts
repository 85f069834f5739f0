import { name, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  name: name('Name', 0),
  phone: text('Phone', 1),
  token: text('Token', 2),
  avatar: text('Avatar', 3),
}

/** The sender or the receiver of a contact request. */
export const Requestee = record('Requestee', fields, 15)
export type Requestee = RecordOf<typeof fields>
