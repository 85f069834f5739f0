import { Capacitor } from '@capacitor/core'
import type { FollowSharedFiles } from './SharedFiles'

/** Tells of what other apps share with this one, also of what has started it. */
export async function followSharedFiles(
  tell: Parameters<FollowSharedFiles>[0],
): Promise<() => void> {
  const { follow } = Capacitor.isNativePlatform()
    ? await import('./followOnPhone')
    : await import('./followInBrowser')
  return follow(tell)
}
