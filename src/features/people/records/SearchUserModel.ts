import { flag, name, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

export const foundUserFields = {
  username: text('username'),
  fullname: name('fullname'),
  role: text('role'),
  /** Also true while a contact request is open. */
  haveRelation: flag('HaveRelation'),
  token: text('token'),
  phone: text('phone'),
  avatar: text('avatar'),
}

const fields = { ...foundUserFields, havePassword: flag('HavePassword') }

/** A user found by name or number. */
export const SearchUserModel = record('SearchUserModel', fields)
export type SearchUserModel = RecordOf<typeof fields>
