import { onDevice } from '@/core/records/fields'
import { asText } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'
import { foundUserFields } from './SearchUserModel'

const fields = {
  ...foundUserFields,
  /** What the phone's address book calls this user. */
  contactName: onDevice(asText),
}

/** A contact of the phone who has an account. */
export const SearchPhoneModel = record('SearchPhoneModel', fields)
export type SearchPhoneModel = RecordOf<typeof fields>
