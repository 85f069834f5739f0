const segmenter = new Intl.Segmenter()

/** What people take for one character: a family of four is a single one. */
export const charactersOf = (text: string): string[] =>
  Array.from(segmenter.segment(text), ({ segment }) => segment)
