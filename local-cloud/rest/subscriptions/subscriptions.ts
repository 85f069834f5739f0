import type { Subscription } from '../../family/people/Subscriptions'
import { ownChild } from '../reach'
import { refuse } from '../Refusal'
import type { Routes, SignedInRequest } from '../Routes'
import { childOf, paymentOf, subscriptionId, subscriptionRecord } from './subscriptionRecord'

/** Users whose phone number starts like this confirm their identity before they buy a plan. */
const KNOWN_BY_THE_STATE = '+65'

function ownSubscription({ user, query, cloud }: SignedInRequest): Subscription {
  const id = query.text('subscription_id')
  const found = cloud.family.subscriptions
    .of(user.username)
    .find((one) => subscriptionId(one) === id)
  if (!found) throw refuse('Unknown subscription')
  return found
}

export const subscriptions: Routes = {
  'GET /subscription/plans': ({ query, cloud }) =>
    cloud.family.subscriptions.offers
      .filter(({ country }) => country === query.text('country'))
      .map((offer) => ({
        ...offer,
        formatted_pricing: offer.pricing.toFixed(2),
        source_json: {},
      })),

  'GET /subscription/list': ({ user, cloud: { family } }) =>
    family.subscriptions
      .of(user.username)
      .map((one) => ({ ...subscriptionRecord(one, family), child: childOf(one, family) })),

  'GET /subscription/detail': (request) => {
    const { user, cloud } = request
    const found = ownSubscription(request)
    const payment = paymentOf(found, user.kind === 'adult' ? user : undefined)
    return { ...subscriptionRecord(found, cloud.family), ...payment }
  },

  'POST /subscription/payment': (request) => {
    const { user, body, cloud, address } = request
    const { subscriptions: all } = cloud.family
    const child = ownChild(request, body.text('child_token'))
    const imei = body.text('imei')
    const offer = all.offers.find((one) => one.price_id === body.text('price_id'))
    if (offer?.status !== 'active') throw refuse('Unknown plan')
    if (!child.watches.some((watch) => watch.imei === imei)) throw refuse('Unknown watch')
    if (all.isRunning(imei)) throw refuse('This watch has a plan already')
    if (user.kind !== 'adult') throw refuse('Only parents can do this')
    if (user.phoneNumber.startsWith(KNOWN_BY_THE_STATE) && !user.issingpassverified)
      throw refuse('Please confirm your identity first')
    const order = all.order({ owner: user.username, child: child.username, imei, offer })
    return { url: `${address}/shop/checkout?order=${order}` }
  },

  'PUT /subscription/update': (request) => {
    const found = ownSubscription(request)
    found.endsWithPeriod = request.body.flag('cancel_at_period_end')
  },

  /** The identity service has given the user's browser a code, which proves the user's identity. */
  'POST /subscription/myinfo': ({ user, body, cloud }) => {
    if (user.kind !== 'adult') throw refuse('Only parents can do this')
    if (!cloud.identity.redeem(body.text('auth_code'))) throw refuse('Unknown code')
    user.issingpassverified = true
  },
}
