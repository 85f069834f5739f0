import { onTestFinished } from 'vitest'
import { LocalCloud } from '../../local-cloud/LocalCloud'

/** Starts a local cloud for one test and stops it afterwards. */
export async function startCloud(): Promise<LocalCloud> {
  const cloud = await LocalCloud.start()
  onTestFinished(() => cloud.stop())
  return cloud
}
