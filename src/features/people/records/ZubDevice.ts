import { integer, moment, nested, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { asZubDeviceType } from './ZubDeviceType'

const fields = {
  id: integer('ID', 0).writtenAs('id').orElse(0),
  createdAt: moment('CreatedAt', 1).writtenAs('createdAt').required(),
  updatedAt: moment('UpdatedAt', 2).writtenAs('updatedAt').required(),
  deletedAt: moment('DeletedAt', 3).writtenAs('deletedAt'),
  serialnumber: text('serialnumber', 4).orElse(''),
  devicetype: nested(asZubDeviceType, 'devicetype', 5).required(),
  devicemodel: text('devicemodel', 6).orElse(''),
  devicedescription: text('devicedescription', 7).orElse(''),
  additionaldescription: text('additionaldescription', 8).orElse(''),
  binddate: moment('binddate', 9).required(),
  firstactivateddate: moment('firstactivateddate', 10).required(),
  ownertoken: text('ownertoken', 11).orElse(''),
  ownertype: text('ownertype', 12).orElse(''),
  versionname: text('versionname', 13).orElse(''),
  versioncode: integer('versioncode', 14).orElse(0),
}

/** One of the maker's devices other than watches, linked to a child or an adult. */
export const ZubDevice = record('ZubDevice', fields, 21)
export type ZubDevice = RecordOf<typeof fields>
