import { onDevice, text } from '@/core/records/fields'
import { asNumber, asText } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  imei: text('imei', 0),
  os: text('os', 1),
  osversion: text('osversion', 2),
  manufacture: text('manufacture', 3),
  devicemodel: text('devicemodel', 4),
  btmac: text('btmac', 5),
  phoneNumber: text('phoneNumber', 11),

  // From the phone's state document:
  latitude: onDevice(asNumber, 6),
  longitude: onDevice(asNumber, 7),
  address: onDevice(asText, 8),
  spareNumber: onDevice(asNumber, 9),
  battery: onDevice(asNumber, 10),
  stateDocumentId: onDevice(asText, 12).orElse(''),
  locationAccuracy: onDevice(asNumber, 13),
  /** Has the form yyyy-MM-ddTHH:mm:ss, in local time. */
  locationTime: onDevice(asText),
}

/** A child's phone. It is linked if it has an IMEI. */
export const Phone = record('Phone', fields, 5)
export type Phone = RecordOf<typeof fields>
