import { flag, integer, list, nested, number, onDevice, text } from '@/core/records/fields'
import { asFlag, asIs, type Kind } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'
import type { DocumentSnapshot } from '@/platform/documents/documentTypes'
import { ChildAdmin } from './ChildAdmin'
import { Devices } from './Devices'
import { Education } from './Education'
import { Parents } from './Parents'
import { Phone } from './Phone'
import { ZubDevice } from './ZubDevice'

const fields = {
  id: integer('id', 0),
  name: text('name', 1),
  username: text('username', 2),
  password: text('password', 3).storedAsAbsent(),
  avatar: text('avatar', 4),
  /** By this the rest of the app finds a child. */
  token: text('token', 5),
  /** The watches; the first one counts. */
  devices: list(Devices, 'devices', 6).leftOutWhenAbsent(),
  notificationToken: text('notificationToken', 7),
  parents: list(Parents, 'parents', 8).leftOutWhenAbsent(),
  birthdate: text('birthdate', 9),
  gender: text('gender', 10),
  gendershort: text('gendershort', 22),
  haveActiveSubscription: flag('haveactivesubscription', 23),
  weight: number('weight', 11),
  height: number('height', 12),
  phone: nested(Phone, 'phone', 13).leftOutWhenAbsent(),
  isloggedin: flag('isloggedin', 14),
  /** Another adult's child, whose location this user may see. */
  islocsharing: flag('islocsharing', 15),
  childadmin: nested(ChildAdmin, 'childadmin', 16).leftOutWhenAbsent(),
  education: list(Education, 'education', 21).orElse(() => []),
  interest: text('interest', 20),
  about: text('about', 19),
  zubDevices: list(ZubDevice, 'zubdevices', 24).writtenAs('zubDevices').leftOutWhenAbsent(),

  /** Which of the child's devices the map follows: the watch, or else the phone. */
  watchInFocus: onDevice(asFlag, 17).orElse(true),
  /** Chosen on a map. */
  selected: onDevice(asFlag, 18).orElse(false),
  userDocument: onDevice(asIs as Kind<DocumentSnapshot>),
}

/** One child with everything that is bound to it. */
export const ChildModelListItem = record('ChildModelListItem', fields, 1)
export type ChildModelListItem = RecordOf<typeof fields>
