import { flag, integer, moment, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('ID').required(),
  createdAt: moment('CreatedAt').required(),
  updatedAt: moment('UpdatedAt').required(),
  /** The version's name for users. */
  versioncode: text('versioncode').required(),
  /** Compared with the version on the watch. */
  versionnumber: integer('versionnumber').required(),
  watchmodel: text('watchmodel').required(),
  islatest: flag('islatest').required(),
}

/** One version of the software for a watch model. */
export const OtaInfoModel = record('OtaInfoModel', fields)
export type OtaInfoModel = RecordOf<typeof fields>
