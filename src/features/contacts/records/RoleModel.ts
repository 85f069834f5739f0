import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('id'),
  role: text('role'),
  isactive: flag('isactive'),
}

/** What somebody can be to the user, such as "Family" or "Besties". */
export const RoleModel = record('RoleModel', fields)
export type RoleModel = RecordOf<typeof fields>

/** The id of the role that is farthest: it sees no child's location and joins no family. */
export const ACQUAINTANCES = 4
