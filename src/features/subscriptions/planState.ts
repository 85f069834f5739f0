import { dateFormat } from '@/core/dates/dateFormat'
import { momentOf } from '@/core/dates/momentOf'
import { t } from '@/core/texts/translations'
import type { SubscriptionModel } from './records/SubscriptionModel'

// Texts about a plan that was bought, for the list and the details.

const RUNNING = ['active', 'past_due', 'trialing']
const OVER = ['incomplete', 'incomplete_expired', 'canceled', 'unpaid']

export const isRunning = ({ status = '' }: SubscriptionModel): boolean =>
  RUNNING.includes(status.toLowerCase())

export const isOver = ({ status = '' }: SubscriptionModel): boolean =>
  OVER.includes(status.toLowerCase())

/** The last day of the paid period. Empty if the server doesn't send it. */
export function renewOrCancelAtDate(
  { currentPeriodEnd = '' }: SubscriptionModel,
  month: 'short' | 'long',
): string {
  // Uses the server's date, whatever the phone's time zone. A text without a time zone already is that
  // date.
  const [, day] = /^(\d{4}-\d\d-\d\d)(?:[T ][\d:.]*)?$/.exec(currentPeriodEnd) ?? []
  const moment = momentOf(day ?? currentPeriodEnd)
  const form = { year: 'numeric', month, day: 'numeric', timeZone: 'UTC' } as const
  return moment ? dateFormat('en-US', form).format(moment) : ''
}

/** Says whether a plan renews or ends, and when. */
export function renewOrCancelAtText(
  subscription: SubscriptionModel,
  month: 'short' | 'long',
): string {
  if (!isRunning(subscription)) return t('cancelled')
  const isEnding = subscription.cancelAtPeriodEnd === true
  const date = renewOrCancelAtDate(subscription, month)
  if (!date) return t(isEnding ? 'cancelled' : 'active')
  return `${t(isEnding ? 'cancels_on' : 'renews_on')} ${date}`
}
