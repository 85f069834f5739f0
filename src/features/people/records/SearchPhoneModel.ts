import { onDevice } from '@/core/records/fields'
import { asText } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'
import { foundUserFields } from './SearchUserModel'

const fields = {
  ...foundUserFields,
  /** This user's name in the phone's address book. */
  contactName: onDevice(asText),
}

/** A user whose number is in the phone's address book. */
export const SearchPhoneModel = record('SearchPhoneModel', fields)
export type SearchPhoneModel = RecordOf<typeof fields>
