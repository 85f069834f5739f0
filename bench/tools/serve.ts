import { readFileSync } from 'node:fs'
import { build, preview, type InlineConfig } from 'vite'
import type { LocalCloud } from '../../local-cloud/LocalCloud'

export interface Site {
  url: string
  close(): Promise<void>
}

/** Builds what stands in `root` and serves it. */
export async function serveBuilt(root: string, outDir: string): Promise<Site> {
  const config: InlineConfig = { root, logLevel: 'error', build: { outDir, emptyOutDir: true } }
  await build(config)
  const server = await preview({ ...config, preview: { port: 0, host: '127.0.0.1' } })
  return { url: server.resolvedUrls!.local[0]!, close: () => server.close() }
}

/** Points the app that this process serves at a cloud of its own. */
export function pointAppAt(cloud: LocalCloud): void {
  process.env.APP_ENVIRONMENT = readFileSync('.env.example', 'utf8').replaceAll(
    '127.0.0.1:8400',
    `127.0.0.1:${cloud.port}`,
  )
}
