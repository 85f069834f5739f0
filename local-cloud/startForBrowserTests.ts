import type { TestProject } from 'vitest/node'
import { LocalCloud } from './LocalCloud'

declare module 'vitest' {
  interface ProvidedContext {
    cloudUrl: string
  }
}

/** Tests that run in the browser find the cloud with `inject('cloudUrl')`. */
export default async function start({ provide }: TestProject) {
  const cloud = await LocalCloud.start()
  cloud.faults.add({ on: 'documents', method: 'WRITE', path: 'locked', do: 'refuse' })
  provide('cloudUrl', cloud.url)
  return () => cloud.stop()
}
