import { find } from '@/core/registry'
import { ResponseEntity } from '../http/ResponseEntity'
import { apiResultCache } from './HiveHelper'

/**
 * A list that the app can't do without: what the server says, or what it said last where it fails or
 * has nothing. `entity` must have kept its raw reply.
 */
export async function lastGoodReply<T>(
  entity: ResponseEntity<T>,
  key: string,
  decoder: (json: unknown) => T,
): Promise<T[]> {
  const box = await find('HiveHelper').getBox(apiResultCache)
  if (entity.success && entity.dataList.length > 0) {
    await box.put(key, JSON.stringify(entity.rawJson))
    return entity.dataList
  }
  const stored = box.get(key)
  return stored ? ResponseEntity.fromJson(JSON.parse(stored), decoder).dataList : []
}
