import { onTestFinished } from 'vitest'
import { LocalCloud } from '../../local-cloud/LocalCloud'

/** A local cloud of the story's own, which ends with it. */
export async function startCloud(): Promise<LocalCloud> {
  const cloud = await LocalCloud.start()
  onTestFinished(() => cloud.stop())
  return cloud
}
