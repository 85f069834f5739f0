const segmenter = new Intl.Segmenter()

/** The characters as a reader counts them: an emoji of several code points is one. */
export const charactersOf = (text: string): string[] =>
  Array.from(segmenter.segment(text), ({ segment }) => segment)
