/** A plan that the watches of one country can have. */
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

const whatItBrings = ['Calls and messages everywhere.', 'Two months are on us.']

export const sampleOffers = (): Offer[] =>
  [
    { country: 'United States', currency: 'usd' },
    { country: 'Singapore', currency: 'sgd' },
  ].flatMap((place, index) => [
    {
      ...place,
      id: 3 * index + 1,
      price_id: `price_${place.currency}_month`,
      plan_name: 'Free SIM',
      plan_term: 'month' as const,
      pricing: 9,
      status: 'active' as const,
    },
    {
      ...place,
      id: 3 * index + 2,
      price_id: `price_${place.currency}_summer`,
      plan_name: 'Summer SIM',
      plan_term: 'month' as const,
      pricing: 5,
      status: 'inactive' as const,
    },
    {
      ...place,
      id: 3 * index + 3,
      price_id: `price_${place.currency}_year`,
      plan_name: 'Free SIM, a whole year',
      plan_term: 'year' as const,
      pricing: 90,
      status: 'active' as const,
      description: whatItBrings.map((content) => ({ content })),
    },
  ])
