import { readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

const languages = 'en zhcn jp ko zh es fr de vi th nl he sr'.split(' ')
const source = fileURLToPath(new URL('../../../src', import.meta.url))

/** Every feature of the app keeps its texts beside its pages. */
const textFiles = () =>
  readdirSync(source, { recursive: true, encoding: 'utf8' })
    .filter((name) => /(^|[\\/])texts\.json$/.test(name))
    .map((name) => join(source, name))
    .toSorted()

/** The server's list is older than the app, and knows nothing of keys that the app has added. */
const known = new Set(
  readFileSync(new URL('translationKeys.txt', import.meta.url), 'utf8')
    .trim()
    .split('\n'),
)

/** One row a key, with a text in every language: English where there is no other. */
export function translations(): Record<string, string>[] {
  return textFiles().flatMap((file) => {
    const texts: Record<string, Record<string, string>> = JSON.parse(readFileSync(file, 'utf8'))
    return Object.entries(texts)
      .filter(([key]) => known.has(key))
      .map(([key, text]) => ({
        key,
        ...Object.fromEntries(languages.map((code) => [code, text[code] ?? text.en ?? key])),
      }))
  })
}

/** Grows whenever a text is edited, so that the app fetches the texts again. */
export function translationsVersion(): number {
  const times = textFiles().map((file) => statSync(file).mtimeMs)
  return Math.floor(Math.max(1000, ...times) / 1000)
}
