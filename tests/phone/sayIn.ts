import type { TextKey } from '../../src/core/texts/TextKey'

/** What the app says under a key. */
export type Say = (key: TextKey) => string

type Texts = Record<string, Record<string, string>>

const files = import.meta.glob<Texts>('/src/**/texts.json', { eager: true, import: 'default' })
const texts: Texts = Object.assign({}, ...Object.values(files))

/** Where the app has no text of its own, as in Thai, the server gives it the English one. */
export function sayIn(language: string): Say {
  return (key) => texts[key]![language] ?? texts[key]!.en!
}
