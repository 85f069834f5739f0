import { flag, integer, nested, number, onDevice, text } from '@/core/records/fields'
import { asNumber, asText } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'
import { DeviceStatus } from './DeviceStatus'

const fields = {
  id: integer('id', 1),
  imei: text('imei', 2),
  battery: number('battery', 4),
  stepsgoal: number('stepsgoal', 3),
  steps: number('steps', 5),
  longitude: number('longitude', 6),
  latitude: number('latitude', 7),
  /** The request that changes it spells it "tiltwake". */
  tilwake: flag('tilwake', 8),
  datacallonly: flag('datacallonly', 9),
  forbidshutdown: flag('forbidshutdown', 10),
  devicemodel: text('devicemodel', 12),
  phonenumber: text('phonenumber', 13),
  btmac: text('btmac', 14),
  needupdate: flag('needupdate', 17),
  maxheartrate: integer('maxheartrate', 19),
  watchremovalalert: flag('watchremovalalert', 23),
  devicestatus: nested(DeviceStatus, 'devicestatus', 25).leftOutWhenAbsent(),
  launcherversiontext: text('launcherversiontext', 30),
  distcountry: text('distcountry', 32),
  country: text('country', 33),

  address: text('address', 15).neverWritten(),
  unitsetting: text('unitsetting', 16).neverWritten(),
  heartratealert: flag('heartratealert', 20).neverWritten(),
  launcherversion: integer('launcherversion', 31).neverWritten(),

  // From the watch's state document:
  /** Source, accuracy and time of the last position, separated by spaces. */
  locationSummary: onDevice(asText, 21),
  stateDocumentId: onDevice(asText, 22).orElse(''),
  locationSource: onDevice(asText, 26),
  /** Has the form yyyy-MM-ddTHH:mm:ss, in local time. */
  locationTime: onDevice(asText, 27),
  locationAccuracy: onDevice(asNumber, 28),
}

/** One watch. */
export const Devices = record('Devices', fields, 3)
export type Devices = RecordOf<typeof fields>
