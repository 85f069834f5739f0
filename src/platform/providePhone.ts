import { provide } from '@/core/registry'
import { HiveHelper } from './boxes/HiveHelper'
import { CustomCacheManager } from './media-cache/CustomCacheManager'

/**
 * What this phone keeps, whoever is signed in. Both are made at once: they empty what an account
 * leaves, also when nothing was read from them.
 */
export function providePhone(): void {
  const boxes = new HiveHelper()
  const pictures = new CustomCacheManager()
  provide('HiveHelper', () => boxes)
  provide('CustomCacheManager', () => pictures)
}
