import { provide } from '@/core/registry'
import { HiveHelper } from './boxes/HiveHelper'
import { LogToFile } from './log/LogToFile'
import { CustomCacheManager } from './media-cache/CustomCacheManager'
import { PushAddress } from './push/PushAddress'

/**
 * What this phone has, whoever is signed in. What keeps something is made at once: it empties what an
 * account leaves, also when nothing was read from it.
 */
export function providePhone(): void {
  const boxes = new HiveHelper()
  const pictures = new CustomCacheManager()
  const log = new LogToFile()
  provide('HiveHelper', () => boxes)
  provide('CustomCacheManager', () => pictures)
  provide('LogToFile', () => log)
  provide('PushAddress', () => new PushAddress())
}
