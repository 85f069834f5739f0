import { integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('id'),
  name: text('name'),
  username: text('username'),
  avatar: text('avatar'),
  token: text('token'),
}

/** The account that a parent has just created for a child. */
export const RegisterChildModel = record('RegisterChildModel', fields)
export type RegisterChildModel = RecordOf<typeof fields>
