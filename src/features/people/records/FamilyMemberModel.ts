import { flag, name, onDevice, text } from '@/core/records/fields'
import { asFlag } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  token: text('token'),
  familytoken: text('familytoken'),
  name: name('name'),
  avatar: text('avatar'),
  phone: text('phone'),
  isparent: flag('isparent'),
  isadmin: flag('isadmin'),
  username: text('username'),
  isSelected: onDevice(asFlag).orElse(false),
}

/** A member of the nuclear family: all who share one family token. */
export const FamilyMemberModel = record('FamilyMemberModel', fields)
export type FamilyMemberModel = RecordOf<typeof fields>
