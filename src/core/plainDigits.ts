/** A number in the digits that servers know, whichever a keyboard writes: "٠٥٠" or "０５０" is "050". */
export const plainDigits = (number: string): string =>
  number
    // Signs as wide as a letter become plain ones.
    .normalize('NFKC')
    .replaceAll(/[\u0660-\u0669\u06f0-\u06f9]/g, (digit) => String(digit.charCodeAt(0) % 16))
