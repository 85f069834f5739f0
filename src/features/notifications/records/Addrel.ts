import { asLine } from '@/core/records/asName'
import { anyText, nested } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const personFields = {
  /** Whole, since it is looked for in the notification's message. */
  name: nested(asLine, 'name'),
  phone: anyText('phone'),
  avatar: anyText('avatar'),
  token: anyText('token'),
}

export const AddrelPerson = record('AddrelPerson', personFields)
export type AddrelPerson = RecordOf<typeof personFields>

const fields = {
  requestee: nested(AddrelPerson, 'requestee').leftOutWhenAbsent(),
  requestor: nested(AddrelPerson, 'requestor').leftOutWhenAbsent(),
  status: anyText('status'),
}

/** The contact request that a notification is about. */
export const Addrel = record('Addrel', fields)
export type Addrel = RecordOf<typeof fields>
