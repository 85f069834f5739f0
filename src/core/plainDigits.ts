/** Converts any keyboard's digits to the ASCII ones that servers expect: "٠٥٠" or "０５０" is "050". */
export const plainDigits = (number: string): string =>
  number
    // Converts full-width characters.
    .normalize('NFKC')
    .replaceAll(/[\u0660-\u0669\u06f0-\u06f9]/g, (digit) => String(digit.charCodeAt(0) % 16))
