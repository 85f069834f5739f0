import { flag } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = { isSuccess: flag('IsSuccess') }

/** The response to an invitation into the family. */
export const AddFamilyModel = record('AddFamilyModel', fields)
export type AddFamilyModel = RecordOf<typeof fields>
