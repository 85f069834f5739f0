import { anyText } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  usertoken: anyText('usertoken'),
  useravatar: anyText('useravatar'),
  userfullname: anyText('userfullname'),
  userphone: anyText('userphone'),
  childtoken: anyText('childtoken'),
}

/** A member who may see where a child is. */
export const LocationSharingModel = record('LocationSharingModel', fields)
export type LocationSharingModel = RecordOf<typeof fields>
