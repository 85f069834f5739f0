import { Capacitor } from '@capacitor/core'
import type { FollowSharedFiles } from './SharedFiles'

/** Reports the files that other apps share with this one, including those that launched it. */
export async function followSharedFiles(
  tell: Parameters<FollowSharedFiles>[0],
): Promise<() => void> {
  const { follow } = Capacitor.isNativePlatform()
    ? await import('./followOnPhone')
    : await import('./followInBrowser')
  return follow(tell)
}
