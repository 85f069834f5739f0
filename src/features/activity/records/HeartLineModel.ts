import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  imei: text('imei'),
  bpm: integer('bpm'),
  maxbpm: integer('maxbpm'),
  sendalert: flag('sendalert'),
  /** Has the form yyyy-MM-ddTHH:mm:ss, in local time. */
  createdat: text('createdat'),
}

/** One reading of a child's heart rate. */
export const HeartLineModel = record('HeartLineModel', fields)
export type HeartLineModel = RecordOf<typeof fields>
