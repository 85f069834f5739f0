import { text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { familyBubbleFields } from './FamilyBubbleRequestModel'

const fields = { ...familyBubbleFields, requestorphone: text('requestorphone', 9) }

/** A request that the user received: to become contacts and join the two families. */
export const PendingFamilyBubbleModel = record('PendingFamilyBubbleModel', fields, 13)
export type PendingFamilyBubbleModel = RecordOf<typeof fields>
