import { provide } from '@/core/registry'
import { HiveHelper } from './boxes/HiveHelper'
import { LogToFile } from './log/LogToFile'
import { CustomCacheManager } from './media-cache/CustomCacheManager'
import { PushAddress } from './push/PushAddress'

/**
 * Provides what belongs to the phone and not to an account. The first three store data, so they are
 * created now: they delete an account's data at sign-out, even if nothing has used them.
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
