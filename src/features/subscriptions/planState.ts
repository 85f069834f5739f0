import { dateFormat } from '@/core/dates/dateFormat'
import { momentOf } from '@/core/dates/momentOf'
import { t } from '@/core/texts/translations'
import type { SubscriptionModel } from './records/SubscriptionModel'

// What the app says about a plan that was bought, wherever it shows it.

const RUNNING = ['active', 'past_due', 'trialing']
const OVER = ['incomplete', 'incomplete_expired', 'canceled', 'unpaid']

export const isRunning = ({ status = '' }: SubscriptionModel): boolean =>
  RUNNING.includes(status.toLowerCase())

export const isOver = ({ status = '' }: SubscriptionModel): boolean =>
  OVER.includes(status.toLowerCase())

/** The last day of the period that is paid for; empty when the server doesn't say. */
export function renewOrCancelAtDate(
  { currentPeriodEnd = '' }: SubscriptionModel,
  month: 'short' | 'long',
): string {
  // The server's day, wherever the phone is; a text without a time zone already names it.
  const [, day] = /^(\d{4}-\d\d-\d\d)(?:[T ][\d:.]*)?$/.exec(currentPeriodEnd) ?? []
  const moment = momentOf(day ?? currentPeriodEnd)
  const form = { year: 'numeric', month, day: 'numeric', timeZone: 'UTC' } as const
  return moment ? dateFormat('en-US', form).format(moment) : ''
}

/** Whether a plan goes on, and when that is decided. */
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
