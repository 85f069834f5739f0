import { expect, test } from 'vitest'

type Sentences = { en: string } & Record<string, string>

const files = Object.entries(
  import.meta.glob<string>('/src/**/texts.json', { query: '?raw', import: 'default', eager: true }),
).map(([path, content]) => ({
  path,
  content,
  texts: JSON.parse(content) as Record<string, Sentences>,
}))

/** Placeholders: "@%", "@name", "{name}". */
const places = (sentence: string) => (sentence.match(/@%|@\w+|\{\w+\}/g) ?? []).toSorted()

test.each(files)(
  '$path has a text for every key in each of the app’s own languages',
  ({ texts }) => {
    const spoken = (sentences: Sentences) =>
      Object.keys(sentences).filter((language) => sentences[language]?.trim())
    const odd = Object.keys(texts).filter(
      (key) => spoken(texts[key]!).toSorted().join(' ') !== 'de en he zhcn',
    )
    expect(odd).toEqual([])
  },
)

test.each(files)('$path has the same placeholders in every language', ({ texts }) => {
  for (const [key, sentences] of Object.entries(texts))
    for (const [language, sentence] of Object.entries(sentences))
      expect(places(sentence), `${key} in ${language}`).toEqual(places(sentences.en))
})

test('a key occurs only once in all files', () => {
  // Read line by line, because parsing drops the first of two equal keys.
  const keys = files.flatMap(({ content }) =>
    [...content.matchAll(/^ {2}"(.+?)": \{/gm)].map(([, key]) => key),
  )
  expect(keys.length).toBeGreaterThan(0)
  expect(keys.filter((key, at) => keys.indexOf(key) !== at)).toEqual([])
})
