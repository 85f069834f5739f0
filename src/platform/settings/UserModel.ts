import { anyText, cutNumber, flag, nested, number, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const phoneFields = {
  imei: text('imei'),
  os: text('os'),
  osversion: text('osversion'),
  manufacture: text('manufacture'),
  devicemodel: text('devicemodel'),
  btmac: text('btmac'),
  phoneNumber: text('phoneNumber'),
}

/** The phone bound to a child's account. */
export const UserPhone = record('Phone', phoneFields)
export type UserPhone = RecordOf<typeof phoneFields>

const fields = {
  id: cutNumber('id'),
  token: anyText('token'),
  username: anyText('username'),
  email: anyText('email'),
  fullname: anyText('fullname'),
  phoneNumber: anyText('phoneNumber'),
  avatar: anyText('avatar'),
  notificationToken: anyText('notificationToken'),
  os: anyText('os'),
  osversion: anyText('osversion'),
  devicemodel: anyText('devicemodel'),
  manufacture: anyText('manufacture'),
  imei: anyText('imei'),
  isloggedin: flag('isloggedin'),
  isemailverified: flag('isemailverified'),
  issingpassverified: flag('issingpassverified'),
  name: text('name'),
  weight: number('weight'),
  height: number('height'),
  phone: nested(UserPhone, 'phone'),
  familyToken: anyText('familyToken'),
  about: text('about'),
}

/** The signed-in user, an adult or a child. Empty if nobody is signed in. */
export const UserModel = record('UserModel', fields)
export type UserModel = RecordOf<typeof fields>
