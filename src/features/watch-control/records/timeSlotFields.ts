import { integer, text } from '@/core/records/fields'

/** With these begins whatever a parent sets up for a time of the week. */
export const timeSlotFields = {
  id: integer('id'),
  imei: text('imei'),
  label: text('label'),
  fromhour: integer('fromhour'),
  fromminute: integer('fromminute'),
  tohour: integer('tohour'),
  tominute: integer('tominute'),
  /** The server's own form; the app reads `dayint`. */
  days: text('days'),
}
