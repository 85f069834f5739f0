/** Replaces the two zeros that many people type before a dial code by a plus. */
export const withPlus = (number: string): string => number.trimStart().replace(/^00/, '+')
