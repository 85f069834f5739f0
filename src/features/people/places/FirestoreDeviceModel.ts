import { flag, number, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  address: text('address'),
  battery: number('battery'),
  ischarging: flag('ischarging'),
  isturnedoff: flag('isturnedoff'),
  latitude: number('latitude'),
  longitude: number('longitude'),
  /** In metres. */
  locationaccuracy: number('locationaccuracy'),
  locationsource: text('locationsource'),
  /** The time of the last ping to which the watch has responded. */
  pingTimestamp: number('pingTimestamp').ifReadable(),
  /** When the device was at this position, in epoch seconds as text. */
  timestampunix: text('timestampunix'),
}

/** The state document of a watch or phone. It has more fields, which the app doesn't use. */
export const FirestoreDeviceModel = record('FirestoreDeviceModel', fields)
export type FirestoreDeviceModel = RecordOf<typeof fields>
