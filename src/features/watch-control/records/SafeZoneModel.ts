import { flag, integer, number, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { timeSlotFields } from './timeSlotFields'

const fields = {
  // In the location history, id 0 means that no zone was entered or left.
  ...timeSlotFields,
  /** Day numbers from 0 for Sunday, joined by commas. */
  dayint: text('dayint'),
  longitude: number('longitude').required(),
  latitude: number('latitude').required(),
  /** In metres. */
  radius: integer('radius'),
  /** Eight hexadecimal digits, opacity first. */
  colorcode: text('colorcode'),
  isactive: flag('isactive'),
}

/** A circle on the map. Parents are notified when the child enters or leaves it. */
export const SafeZoneModel = record('SafeZoneModel', fields)
export type SafeZoneModel = RecordOf<typeof fields>
