import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('id'),
  unitsetting: text('unitsetting'),
  isactive: flag('isactive'),
}

/** A system of units, such as metric. */
export const UnitSettingModel = record('UnitSettingModel', fields)
export type UnitSettingModel = RecordOf<typeof fields>
