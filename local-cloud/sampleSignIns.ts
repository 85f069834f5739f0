import type { Adult } from './family/people/Adult'
import { dialCodeOf } from './rest/app/countries'

/** The number as its owner types it below the country. */
export const typedNumber = ({ country, phoneNumber }: Adult) =>
  phoneNumber.slice(dialCodeOf(country).length)

/** One line an account, with what to choose and type in the app. */
export const sampleSignIns = (adults: Adult[]) =>
  adults
    .map((adult) => [adult.fullname, adult.country, typedNumber(adult), adult.password])
    .map((words) => `  ${words.map((word) => word.padEnd(14)).join(' ')}`.trimEnd())
    .join('\n')
