import { randomUUID } from 'node:crypto'
import { monthsFrom } from '../dates'
import { sampleOffers, type Offer } from '../samples/offers'

/** A plan for a watch that isn't paid for yet. People are given by their user names. */
export interface Order {
  owner: string
  child: string
  imei: string
  offer: Offer
}

export interface Subscription extends Order {
  id: number
  status: 'active' | 'trialing' | 'past_due' | 'canceled' | 'unpaid' | 'incomplete'
  endsWithPeriod: boolean
  start: Date
  end: Date
}

const running = ['active', 'trialing', 'past_due']

/** Which watches have a plan, until when, and who pays for it. */
export class Subscriptions {
  readonly offers = sampleOffers()
  /** Newest first. */
  list: Subscription[] = []
  /** By the key in the shop's address. */
  private readonly orders = new Map<string, Order>()

  constructor() {
    const offer = (id: string) => this.offers.find(({ price_id }) => price_id === id)!
    const tan = { owner: 'mei.tan', offer: offer('price_sgd_month') }
    const lin = this.add({ ...tan, child: 'lin.tan', imei: '860000000000022' }, -5)
    lin.status = 'canceled'
    const kai = this.add({ ...tan, child: 'kai.tan', imei: '860000000000021' })
    kai.endsWithPeriod = true
    this.add({
      owner: 'anna.berg',
      child: 'mia.berg',
      imei: '860000000000011',
      offer: offer('price_usd_year'),
    })
  }

  of(username: string): Subscription[] {
    return this.list.filter(({ owner }) => owner === username)
  }

  isRunning(imei: string): boolean {
    return this.list.some((one) => one.imei === imei && running.includes(one.status))
  }

  /** Returns the key by which the shop finds the order. */
  order(order: Order): string {
    const key = randomUUID()
    this.orders.set(key, order)
    return key
  }

  /** Returns the order and removes it, so that nobody pays for it twice. */
  takeOrder(key: string): Order | undefined {
    const order = this.orders.get(key)
    this.orders.delete(key)
    return order
  }

  /** Adds a subscription that starts today or `months` months from now. */
  add(order: Order, months = 0): Subscription {
    const length = order.offer.plan_term === 'year' ? 12 : 1
    const subscription: Subscription = {
      ...order,
      id: this.list.length + 1,
      status: 'active',
      endsWithPeriod: false,
      start: monthsFrom(months),
      end: monthsFrom(months + length),
    }
    this.list.unshift(subscription)
    return subscription
  }
}
