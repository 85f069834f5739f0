import { readdirSync, readFileSync } from 'node:fs'
import type { Connect, Plugin } from 'vite'

const PATH = 'assets/translations/translation.json'

/** The asset's names for two languages differ from those in `texts.json`. */
const CODES: Record<string, string> = { zh: 'tc', vi: 'vn' }

/** Merges the texts of all features into the one file that the app loads. */
export function translationAsset(): Plugin {
  const serve = (middlewares: Connect.Server) =>
    void middlewares.use(`/${PATH}`, (_request, response) => {
      response.setHeader('content-type', 'application/json; charset=utf-8')
      response.end(translationRows())
    })
  return {
    name: 'translation-asset',
    configureServer: (server) => serve(server.middlewares),
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: PATH, source: translationRows() })
    },
  }
}

function translationRows(): string {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  const rows = files
    .filter((file) => file.endsWith('texts.json'))
    .flatMap((file) => {
      const texts = JSON.parse(readFileSync(`src/${file}`, 'utf8')) as Record<
        string,
        Record<string, string>
      >
      return Object.entries(texts).map(([key, sentences]) => ({
        key,
        ...inCodesOfTheAsset(sentences),
      }))
    })
  return JSON.stringify(rows)
}

function inCodesOfTheAsset(sentences: Record<string, string>): Record<string, string> {
  return Object.fromEntries(
    Object.entries(sentences).map(([language, text]) => [CODES[language] ?? language, text]),
  )
}
