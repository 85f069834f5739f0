import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('id'),
  imei: text('imei'),
  label: text('label'),
  hour: integer('hour'),
  minute: integer('minute'),
  /** In the server's own format. The app uses `dayint`. */
  days: text('days'),
  isactive: flag('isactive'),
  /** Day numbers from 0 for Sunday, joined by commas. */
  dayint: text('dayint'),
  /** Address of the recorded sound. */
  voicealarm: text('voicealarm'),
  displaytitle: text('displaytitle'),
  ringtone: text('ringtone'),
}

/** An alarm on a watch. */
export const AlarmModel = record('AlarmModel', fields)
export type AlarmModel = RecordOf<typeof fields>
