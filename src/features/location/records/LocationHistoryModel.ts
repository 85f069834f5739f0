import { anyText, cutNumber, flag, integer, list, nested, text } from '@/core/records/fields'
import { asIs, asNumber, type Kind } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'
import { SafeZoneModel } from '@/features/watch-control/records/SafeZoneModel'

/** Coordinates that can't be read become 0, which means an unknown position. */
const asDegrees: Kind<number> = { ...asNumber, fromJson: (value) => Number(value) || 0 }

const tagFields = {
  id: integer('id').orElse(0),
  categoryid: integer('categoryid').orElse(0),
  category: text('category').orElse(''),
  icon: text('icon').orElse(''),
  label: text('label').orElse(''),
  longitude: text('longitude').orElse(''),
  latitude: text('latitude').orElse(''),
  address: text('address').orElse(''),
  usertoken: text('usertoken').orElse(''),
  name: text('name').orElse(''),
  macaddress: list(asIs, 'macaddress').orElse(() => []),
}

/** A smart location that contains a point of the history. */
export const LocationHistoryGeolocationTag = record('LocationHistoryGeolocationTag', tagFields)
export type LocationHistoryGeolocationTag = RecordOf<typeof tagFields>

const fields = {
  id: cutNumber('id'),
  imei: anyText('imei'),
  timestamp: anyText('timestamp'),
  /** In epoch seconds. */
  timestampunix: cutNumber('timestampunix'),
  longitude: nested(asDegrees, 'longitude'),
  latitude: nested(asDegrees, 'latitude'),
  address: anyText('address'),
  devicetype: anyText('devicetype'),
  source: anyText('source'),
  steps: anyText('steps'),
  battery: anyText('battery'),
  geolocationtags: list(LocationHistoryGeolocationTag, 'geolocationtag')
    .writtenAs('geolocationtags')
    .orElse(() => []),
  /** The safe zone that the child has just entered or left. Missing, or with id 0, if there is none. */
  safezone: nested(SafeZoneModel, 'safezone'),
  outofsafezone: flag('outofsafezone'),
}

/** One position of a child during a day. */
export const LocationHistoryModel = record('LocationHistoryModel', fields)
export type LocationHistoryModel = RecordOf<typeof fields>
