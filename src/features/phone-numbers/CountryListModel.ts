import { anyText, cutNumber } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: cutNumber('id', 0),
  countryShort: anyText('country_short', 1),
  country: anyText('country', 2),
  phoneCode: anyText('phone_code', 3),
}

/** A country with its dial code. */
export const CountryListModel = record('CountryListModel', fields, 10)
export type CountryListModel = RecordOf<typeof fields>
