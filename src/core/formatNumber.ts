import { dateLocale } from './dates/localForm'

/** A figure as people write it where the language on screen is spoken: "1,524" or "0.76". */
export function formatNumber(value: number): string {
  return new Intl.NumberFormat(dateLocale(), { maximumFractionDigits: 2 }).format(value)
}
