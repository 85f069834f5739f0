import { anyText, cutNumber, flag, nested } from '@/core/records/fields'
import type { Kind } from '@/core/records/kinds'
import { record } from '@/core/records/record'
import { sourceJson } from './sourceJson'

/** What was bought, and for how much. */
const priceOf = (owner: string) =>
  record(`${owner}Price`, {
    id: cutNumber('id'),
    source: anyText('source'),
    priceId: anyText('price_id'),
    planName: anyText('plan_name'),
    planTerm: anyText('plan_term'),
    pricing: cutNumber('pricing'),
    currency: anyText('currency'),
    status: anyText('status'),
    module: anyText('module'),
    createdAt: anyText('created_at'),
    updatedAt: anyText('updated_at'),
    sourceJson: sourceJson(`${owner}Price`),
  })

/** What a subscription says in the list and by itself; each form adds its `own` fields. */
export const subscriptionFields = <M, Own extends object>(
  owner: string,
  metadata: Kind<M>,
  own: Own,
) => ({
  id: cutNumber('id'),
  email: anyText('email'),
  source: anyText('source'),
  /** By this the server finds it. */
  subscriptionId: anyText('subscription_id'),
  metadata: nested(metadata, 'metadata').leftOutWhenAbsent(),
  customerId: anyText('customer_id'),
  sourceJson: sourceJson(owner),
  currency: anyText('currency'),
  createdAt: anyText('created_at'),
  updatedAt: anyText('updated_at'),
  customerName: anyText('customer_name'),
  status: anyText('status'),
  module: anyText('module'),
  trialStart: anyText('trial_start'),
  trialEnd: anyText('trial_end'),
  serviceStartDate: anyText('service_start_date'),
  serviceEndDate: anyText('service_end_date'),
  /** Whoever pays. */
  userToken: anyText('user_token'),
  childToken: anyText('child_token'),
  ...own,
  priceId: anyText('price_id'),
  price: nested(priceOf(owner), 'price').leftOutWhenAbsent(),
  /** Absent while it renews. */
  cancelAtPeriodEnd: flag('cancel_at_period_end'),
  cancelAt: anyText('cancel_at'),
  currentPeriodStart: anyText('current_period_start'),
  currentPeriodEnd: anyText('current_period_end'),
  /** Of the watch's SIM. */
  iccid: anyText('iccid'),
  imei: anyText('imei'),
})
