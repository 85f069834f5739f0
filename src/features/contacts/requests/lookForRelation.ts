import { find } from '@/core/registry'
import type { Answer } from '@/platform/http/BaseService'
import { ResponseEntity } from '@/platform/http/ResponseEntity'
import type { Relatives } from '../records/Relatives'

/** Looks for somebody among the relations that the server knows of the user, or of a child. */
export async function lookForRelation(
  isIt: (one: Relatives) => boolean,
  owner?: string,
): Answer<unknown> {
  const entity = await find('ContactService').getRelatives(owner)
  if (!entity.success) return entity
  const one = entity.data?.relatives?.find(isIt)
  return one ? ResponseEntity.found(one) : ResponseEntity.failure('', 400)
}
