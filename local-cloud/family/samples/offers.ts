/** A plan for the watches of one country. */
export interface Offer {
  id: number
  price_id: string
  plan_name: string
  plan_term: 'month' | 'year'
  pricing: number
  currency: string
  country: string
  status: 'active' | 'inactive'
  description?: { content: string }[]
}

type Kind = Omit<Offer, 'id' | 'price_id' | 'currency' | 'country'> & { key: string }

const kinds: Kind[] = [
  { key: 'month', plan_name: 'Free SIM', plan_term: 'month', pricing: 9.9, status: 'active' },
  { key: 'summer', plan_name: 'Summer SIM', plan_term: 'month', pricing: 5, status: 'inactive' },
  {
    key: 'year',
    plan_name: 'Free SIM, a whole year',
    plan_term: 'year',
    pricing: 99,
    status: 'active',
    description: [
      { content: 'Calls and messages everywhere.' },
      { content: 'Two months are on us.' },
    ],
  },
]

const places = [
  { country: 'United States', currency: 'usd' },
  { country: 'Singapore', currency: 'sgd' },
]

export const sampleOffers = (): Offer[] =>
  places
    .flatMap((place) => kinds.map((kind) => ({ ...place, ...kind })))
    .map(({ key, ...offer }, index) => ({
      ...offer,
      id: index + 1,
      price_id: `price_${offer.currency}_${key}`,
    }))
