import type { Connect, Plugin } from 'vite'
import { readEnvironment } from './readEnvironment.ts'

/** Serves and ships ".env" as a file that the app reads when it starts. */
export function environmentAsset(): Plugin {
  const read = () => process.env.APP_ENVIRONMENT ?? readEnvironment()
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
