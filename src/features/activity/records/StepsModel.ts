import { integer, list, nested, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const dayFields = { date: text('Date'), total: integer('Total') }

/** The steps of one day. */
export const StepsData = record('StepsData', dayFields)
export type StepsData = RecordOf<typeof dayFields>

const totalFields = { totalDays: integer('TotalDays'), totalSteps: integer('TotalSteps') }

/** All steps since the watch was first worn. */
export const TotalData = record('TotalData', totalFields)
export type TotalData = RecordOf<typeof totalFields>

const fields = {
  goal: integer('Goal'),
  stepsData: list(StepsData, 'StepsData').leftOutWhenAbsent(),
  todaySteps: integer('TodaySteps'),
  totalData: nested(TotalData, 'TotalData').leftOutWhenAbsent(),
}

/** A child's steps and daily goal. */
export const StepsModel = record('StepsModel', fields)
export type StepsModel = RecordOf<typeof fields>
