import { flag, integer, number, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { timeSlotFields } from './timeSlotFields'

const fields = {
  // In a history point the id is 0 when no zone was reached or left.
  ...timeSlotFields,
  /** Day numbers from 0 for Sunday, joined by commas. */
  dayint: text('dayint'),
  longitude: number('longitude').required(),
  latitude: number('latitude').required(),
  /** Metres. */
  radius: integer('radius'),
  /** Hexadecimal digits, opacity first. */
  colorcode: text('colorcode'),
  isactive: flag('isactive'),
}

/** A circle on the map: parents hear when the child comes or leaves. */
export const SafeZoneModel = record('SafeZoneModel', fields)
export type SafeZoneModel = RecordOf<typeof fields>
