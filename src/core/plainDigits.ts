/** Digits as servers know them, whichever a keyboard writes: Arabic, Persian, or as wide as a letter. */
export const plainDigits = (text: string): string =>
  text.replaceAll(/[\u0660-\u0669\u06f0-\u06f9\uff10-\uff19]/g, (digit) =>
    // All of them begin where sixteen others do.
    String(digit.charCodeAt(0) % 16),
  )
