import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { t } from '@/core/texts/translations'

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

const labels: Record<string, Parameters<typeof t>[0]> = {
  Family: 'label_family',
  Friends: 'label_friends',
  Besties: 'label_besties',
  Acquaintances: 'label_acquaintances',
}

/** A role in the user's language; unknown roles stay as they are. */
export function getTranslatedLabel(role: string): string {
  const key = labels[role]
  return (key && t(key)) || role
}
