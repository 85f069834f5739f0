import { plainDigits } from './plainDigits'

/** A number as people type it, with a point or a comma; NaN for everything else. */
export function decimal(typed: string): number {
  const text = plainDigits(typed)
    .trim()
    .replace(/[,\u066b]/, '.')
  return /^\d+(\.\d+)?$/.test(text) ? Number(text) : NaN
}

/** Some servers want a decimal point in whole numbers too: "5.0". */
export function withPoint(number: number): string {
  return Number.isInteger(number) ? number.toFixed(1) : String(number)
}
