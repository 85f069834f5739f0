import { roles } from '../../family/people/Relations'
import type { Fields } from '../Fields'
import { refuse } from '../Refusal'

export function roleIn(fields: Fields, key: string, fallback = 1): number {
  const id = fields.number(key, fallback)
  if (!roles.some((role) => role.id === id)) throw refuse('Unknown role')
  return id
}
