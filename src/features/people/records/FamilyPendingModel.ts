import { anyText, name, nested } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const personFields = {
  avatar: anyText('Avatar'),
  name: name('Name'),
  phone: anyText('Phone'),
  token: anyText('Token'),
}

/** The user who invites, or the one who is invited. */
export const FamilyPerson = record('FamilyPerson', personFields)
export type FamilyPerson = RecordOf<typeof personFields>

const fields = {
  requestee: nested(FamilyPerson, 'Requestee').leftOutWhenAbsent(),
  requestor: nested(FamilyPerson, 'Requestor').leftOutWhenAbsent(),
  status: anyText('Status'),
}

/** An invitation into a nuclear family. */
export const FamilyPendingModel = record('FamilyPendingModel', fields)
export type FamilyPendingModel = RecordOf<typeof fields>
