import { name, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

export const familyBubbleFields = {
  requestor: text('requestor', 0),
  requestorname: name('requestorname', 1),
  requestoravatar: text('requestoravatar', 2),
  requestee: text('requestee', 3),
  requesteename: name('requesteename', 4),
  requesteeavatar: text('requesteeavatar', 5),
  status: text('status', 6),
  createddate: text('createddate', 7),
  lastupdatedate: text('lastupdatedate', 8),
}

/** A request that the user sent: to become contacts and join the two families. */
export const FamilyBubbleRequestModel = record('FamilyBubbleRequestModel', familyBubbleFields, 12)
export type FamilyBubbleRequestModel = RecordOf<typeof familyBubbleFields>
