import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('id'),
  role: text('role'),
  isactive: flag('isactive'),
}

/** A role that a contact can have, such as "Family" or "Besties". */
export const RoleModel = record('RoleModel', fields)
export type RoleModel = RecordOf<typeof fields>

/** The id of the most distant role. Acquaintances can't see a child's location or join a family. */
export const ACQUAINTANCES = 4
