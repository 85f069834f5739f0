import { anyText, name } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  usertoken: anyText('usertoken'),
  useravatar: anyText('useravatar'),
  userfullname: name('userfullname'),
  userphone: anyText('userphone'),
  childtoken: anyText('childtoken'),
}

/** A family member who may see a child's location. */
export const LocationSharingModel = record('LocationSharingModel', fields)
export type LocationSharingModel = RecordOf<typeof fields>
