import { anyText, cutNumber } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  /** Date and time. The part before the "T" is the day. */
  listDate: anyText('list_date'),
  locHistory: cutNumber('loc_history'),
}

/** A day with a location history. */
export const LocationDatesModel = record('LocationDatesModel', fields)
export type LocationDatesModel = RecordOf<typeof fields>
