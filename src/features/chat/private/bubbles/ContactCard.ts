import { name, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  name: name('name').orElse(''),
  username: text('username').orElse(''),
  avatar: text('avatar').orElse(''),
  /** The person's token, as in the list of contacts. */
  token: text('token').orElse(''),
}

/** A person whom the sender recommends as a contact. */
export const ContactCard = record('ContactCard', fields)
export type ContactCard = RecordOf<typeof fields>
