import { text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  name: text('name').orElse(''),
  username: text('username').orElse(''),
  avatar: text('avatar').orElse(''),
  /** Under which relations know the person. */
  token: text('token').orElse(''),
}

/** Somebody whom the sender would like the other one to know. */
export const ContactCard = record('ContactCard', fields)
export type ContactCard = RecordOf<typeof fields>
