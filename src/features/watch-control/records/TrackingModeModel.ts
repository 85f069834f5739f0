import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { timeSlotFields } from './timeSlotFields'

const fields = {
  ...timeSlotFields,
  /** Minutes between two positions. */
  interval: integer('interval'),
  isactive: flag('isactive'),
  /** Day numbers from 0 for Sunday, joined by commas. */
  dayint: text('dayint'),
}

/** A weekly time slot in which the watch reports its position at a certain interval. */
export const TrackingModeModel = record('TrackingModeModel', fields)
export type TrackingModeModel = RecordOf<typeof fields>
