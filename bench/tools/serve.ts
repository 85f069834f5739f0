import { build, preview, type InlineConfig } from 'vite'

interface Site {
  url: string
  close(): Promise<void>
}

/** Builds the site in `root` and serves it. */
export async function serveBuilt(root: string, outDir: string): Promise<Site> {
  const config: InlineConfig = { root, logLevel: 'error', build: { outDir, emptyOutDir: true } }
  await build(config)
  const server = await preview({ ...config, preview: { port: 0, host: '127.0.0.1' } })
  return { url: server.resolvedUrls!.local[0]!, close: () => server.close() }
}

/** Serves one of the bare pages in `bench/`, with which the app is compared. */
export const serveBare = (page: string) =>
  serveBuilt(`bench/${page}`, `../../node_modules/.cache/${page}`)
