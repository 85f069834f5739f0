import { integer, name, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('id', 0),
  username: text('username', 1),
  email: text('email', 2),
  fullname: name('fullname', 3),
  phoneNumber: text('phoneNumber', 4),
  notificationToken: text('notificationToken', 5),
  userToken: text('userToken', 6),
  avatar: text('avatar', 7),
}

/** The adult who administers a child's account. */
export const ChildAdmin = record('ChildAdmin', fields, 2)
export type ChildAdmin = RecordOf<typeof fields>
