import { flag, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { timeSlotFields } from './timeSlotFields'

const fields = {
  ...timeSlotFields,
  isactive: flag('isactive'),
  /** Day numbers from 0 for Sunday, joined by commas. */
  dayint: text('dayint'),
}

/** A weekly time slot in which the watch is silent for school. */
export const ClassModeModel = record('ClassModeModel', fields)
export type ClassModeModel = RecordOf<typeof fields>
