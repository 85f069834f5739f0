import { anyText, cutNumber, list } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { sourceJson } from './sourceJson'

const lineFields = {
  content: anyText('content'),
}

/** A line of a plan's description. */
export const SubscriptionPlanModelDescription = record(
  'SubscriptionPlanModelDescription',
  lineFields,
)
export type SubscriptionPlanModelDescription = RecordOf<typeof lineFields>

const fields = {
  id: cutNumber('id'),
  source: anyText('source'),
  /** The id with which the plan is bought. */
  priceId: anyText('price_id'),
  planName: anyText('plan_name'),
  /** "month" or "year". */
  planTerm: anyText('plan_term'),
  pricing: cutNumber('pricing'),
  formattedPricing: anyText('formatted_pricing'),
  description: list(SubscriptionPlanModelDescription, 'description').leftOutWhenAbsent(),
  currency: anyText('currency'),
  country: anyText('country'),
  status: anyText('status'),
  module: anyText('module'),
  createdAt: anyText('created_at'),
  updatedAt: anyText('updated_at'),
  sourceJson: sourceJson('SubscriptionPlanModel'),
}

/** A plan that is sold for watches. */
export const SubscriptionPlanModel = record('SubscriptionPlanModel', fields)
export type SubscriptionPlanModel = RecordOf<typeof fields>
