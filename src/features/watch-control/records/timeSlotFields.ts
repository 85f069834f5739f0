import { integer, text } from '@/core/records/fields'

/** The common fields of all settings with a weekly time slot. */
export const timeSlotFields = {
  id: integer('id'),
  imei: text('imei'),
  label: text('label'),
  fromhour: integer('fromhour'),
  fromminute: integer('fromminute'),
  tohour: integer('tohour'),
  tominute: integer('tominute'),
  /** In the server's own format. The app uses `dayint`. */
  days: text('days'),
}
