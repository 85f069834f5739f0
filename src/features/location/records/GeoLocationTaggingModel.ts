import { flag, integer, list, moment, nested, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { GeoCategory } from './GeoLocationCategoryModel'

const TaggedDevice = record('TaggedDevice', { macaddress: text('macaddress') })

const fields = {
  id: integer('ID').required(),
  createdAt: moment('CreatedAt'),
  updatedAt: moment('UpdatedAt'),
  deletedAt: moment('DeletedAt'),
  categoryid: integer('categoryid').required(),
  geocategory: nested(GeoCategory, 'geocategory').required(),
  usertoken: text('usertoken').required(),
  usertype: text('usertype').required(),
  locationlabel: text('locationlabel').required(),
  /** In degrees, as text. */
  longitude: text('longitude').required(),
  latitude: text('latitude').required(),
  address: text('address').required(),
  isviewable: flag('isviewable').required(),
  /** The MAC addresses of the watches for which the place is used. */
  macaddress: list(TaggedDevice, 'macaddress').orElse(() => []),
}

/** A place that the user has saved. */
export const GeoLocationTaggingModel = record('GeoLocationTaggingModel', fields)
export type GeoLocationTaggingModel = RecordOf<typeof fields>
