import { anyText, nested } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { subscriptionFields } from './subscriptionFields'
import { SubscriptionModelChild } from './SubscriptionModelChild'

const metadataFields = {
  userToken: anyText('user_token'),
  /** The IMEI of the plan's watch. */
  imei: anyText('imei'),
  childToken: anyText('child_token'),
}

export const SubscriptionModelMetadata = record('SubscriptionModelMetadata', metadataFields)
export type SubscriptionModelMetadata = RecordOf<typeof metadataFields>

const fields = subscriptionFields('SubscriptionModel', SubscriptionModelMetadata, {
  child: nested(SubscriptionModelChild, 'child').leftOutWhenAbsent(),
})

/** A plan that was bought for a child's watch. */
export const SubscriptionModel = record('SubscriptionModel', fields)
export type SubscriptionModel = RecordOf<typeof fields>
