import { find } from '@/core/registry'
import { ResponseEntity } from '../http/ResponseEntity'
import { apiResultCache } from './HiveHelper'

/**
 * For a list that the app can't do without: the list of the response, or the last one stored if the
 * request failed or the list is empty. `entity` needs its raw JSON (`cacheJson`).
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
