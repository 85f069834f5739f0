import { readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

const languages = 'en zhcn jp ko zh es fr de vi th nl he sr'.split(' ')
const source = fileURLToPath(new URL('../../../src', import.meta.url))

/** Each feature of the app has its texts in a file beside its pages. */
const textFiles = () =>
  readdirSync(source, { recursive: true, encoding: 'utf8' })
    .filter((name) => /(^|[\\/])texts\.json$/.test(name))
    .map((name) => join(source, name))
    .toSorted()

/** Keys that the real server has. It doesn't know those that the app has added. */
const known = new Set(
  readFileSync(new URL('translationKeys.txt', import.meta.url), 'utf8')
    .trim()
    .split('\n'),
)

/** One row for each key, with a text in every language. Missing translations are in English. */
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

/** Increases whenever a text is edited, so that the app loads the texts again. */
export function translationsVersion(): number {
  const times = textFiles().map((file) => statSync(file).mtimeMs)
  return Math.floor(Math.max(1000, ...times) / 1000)
}
