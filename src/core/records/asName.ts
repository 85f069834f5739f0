import { asAnyText, type Kind } from './kinds'

const MOST_CHARACTERS = 80

/** A text with names that others have typed. No mark in them can turn the words around them. */
export const asLine = textThrough(inOneLine)

/** The name of somebody else, who may have typed anything. It becomes one line that fits every page. */
export const asName = textThrough((typed) => {
  const name = inOneLine(typed)
  let count = 0
  if (name.length > MOST_CHARACTERS)
    for (const { index } of new Intl.Segmenter().segment(name))
      if (count++ === MOST_CHARACTERS) return `${name.slice(0, index).trimEnd()}…`
  return name
})

function textThrough(mend: (text: string) => string): Kind<string> {
  return {
    ...asAnyText,
    fromJson: (value, path) => mend(asAnyText.fromJson(value, path)),
    fromBox: (value, path) => mend(asAnyText.fromBox(value, path)),
  }
}

/** Empty if nobody could see anything of it. */
function inOneLine(typed: string): string {
  const line = typed
    .replaceAll(/[\u202a-\u202e\u2066-\u2069]/g, '')
    .replaceAll(/[\s\p{Cc}]+/gu, ' ')
    .trim()
  return /^[\p{Cf}\p{Z}]*$/u.test(line) ? '' : line
}
