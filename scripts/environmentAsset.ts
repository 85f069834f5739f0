import { copyFileSync, existsSync, readFileSync } from 'node:fs'
import type { Connect, Plugin } from 'vite'

/** Serves and ships the file ".env" as an asset of the app, which reads it at its start. */
export function environmentAsset(): Plugin {
  const read = () => {
    if (!existsSync('.env')) copyFileSync('.env.example', '.env')
    return process.env.APP_ENVIRONMENT ?? readFileSync('.env', 'utf8')
  }
  const serve = (middlewares: Connect.Server) =>
    void middlewares.use('/.env', (_request, response) => {
      response.setHeader('content-type', 'text/plain; charset=utf-8')
      response.end(read())
    })
  return {
    name: 'environment-asset',
    configureServer: (server) => serve(server.middlewares),
    configurePreviewServer: (server) => serve(server.middlewares),
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: '.env', source: read() })
    },
  }
}
