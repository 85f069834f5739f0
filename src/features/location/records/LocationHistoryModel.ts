import {
  anyText,
  cutNumber,
  flag,
  integer,
  list,
  nested,
  number,
  text,
} from '@/core/records/fields'
import { asIs } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'
import { SafeZoneModel } from '@/features/watch-control/records/SafeZoneModel'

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

/** A smart location in which a point of the history lies. */
export const LocationHistoryGeolocationTag = record('LocationHistoryGeolocationTag', tagFields)
export type LocationHistoryGeolocationTag = RecordOf<typeof tagFields>

const fields = {
  id: cutNumber('id'),
  imei: anyText('imei'),
  timestamp: anyText('timestamp'),
  /** Epoch seconds. */
  timestampunix: cutNumber('timestampunix'),
  longitude: number('longitude'),
  latitude: number('latitude'),
  address: anyText('address'),
  devicetype: anyText('devicetype'),
  source: anyText('source'),
  steps: anyText('steps'),
  battery: anyText('battery'),
  geolocationtags: list(LocationHistoryGeolocationTag, 'geolocationtag')
    .writtenAs('geolocationtags')
    .orElse(() => []),
  /** The zone that the child has just reached or left; its id is 0 when there is none. */
  safezone: nested(SafeZoneModel, 'safezone').required(),
  outofsafezone: flag('outofsafezone'),
}

/** One place on a child's way through a day. */
export const LocationHistoryModel = record('LocationHistoryModel', fields)
export type LocationHistoryModel = RecordOf<typeof fields>
