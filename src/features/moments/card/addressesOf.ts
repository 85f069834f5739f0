import type { QuiroMomentsModelPostitem } from '../records/QuiroMomentsModelPostitem'

export const addressesOf = (items: readonly QuiroMomentsModelPostitem[]) =>
  items.map(({ itemurl = '' }) => itemurl)
