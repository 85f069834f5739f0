/** What follows the dial code: no blanks, and no zero that is only dialled at home. */
export const nationalNumber = (typed: string): string =>
  typed.replaceAll(/\s/g, '').replace(/^0/, '')
