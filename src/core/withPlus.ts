/** A phone number that begins with a dial code, which many people write with two zeros. */
export const withPlus = (number: string): string => number.trimStart().replace(/^00/, '+')
