import type { Adult } from './family/people/Adult'
import { dialCodeOf } from './rest/app/countries'

/** The phone number without its dial code, as typed on the sign-in page. */
export const typedNumber = ({ country, phoneNumber }: Adult) =>
  phoneNumber.slice(dialCodeOf(country).length)

/** One line for each account: name, country, number and password. */
export const sampleSignIns = (adults: Adult[]) =>
  adults
    .map((adult) => [adult.fullname, adult.country, typedNumber(adult), adult.password])
    .map((words) => `  ${words.map((word) => word.padEnd(14)).join(' ')}`.trimEnd())
    .join('\n')
