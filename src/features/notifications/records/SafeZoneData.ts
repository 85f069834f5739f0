import { nested } from '@/core/records/fields'
import { asNumber, type Kind } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'

/** The server sends 0 if the watch didn't know its position. */
const asCoordinate: Kind<number | undefined> = {
  fromJson: (value, path) => asNumber.fromJson(value, path) || undefined,
  fromBox: asNumber.fromBox,
  toJson: (value) => value,
  toBox: (value) => value,
}

const fields = {
  latitude: nested(asCoordinate, 'latitude'),
  longitude: nested(asCoordinate, 'longitude'),
}

/** The position of a watch when it left or entered a safe zone. */
export const SafeZoneData = record('SafeZoneData', fields)
export type SafeZoneData = RecordOf<typeof fields>
