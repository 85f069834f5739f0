import { flag, number, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  address: text('address'),
  battery: number('battery'),
  ischarging: flag('ischarging'),
  isturnedoff: flag('isturnedoff'),
  latitude: number('latitude'),
  longitude: number('longitude'),
  /** Metres. */
  locationaccuracy: number('locationaccuracy'),
  locationsource: text('locationsource'),
  /** The time of the last ping that a watch has answered. */
  pingTimestamp: number('pingTimestamp').ifReadable(),
  /** When the device was there: epoch seconds as text. */
  timestampunix: text('timestampunix'),
}

/** What a watch or phone says about itself in its state document. The rest of the document is not the app's. */
export const FirestoreDeviceModel = record('FirestoreDeviceModel', fields)
export type FirestoreDeviceModel = RecordOf<typeof fields>
