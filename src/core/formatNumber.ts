import { dateLocale } from './dates/localForm'

/** A number in the format of the language on screen: "1,524" or "0.76". */
export function formatNumber(value: number): string {
  return new Intl.NumberFormat(dateLocale(), { maximumFractionDigits: 2 }).format(value)
}
