import { environment } from '../environment'

const PATIENCE = 5000

/** The parts of an address, from the house to the country. */
const PARTS = ['subLocality', 'locality', 'administrativeArea', 'postalCode', 'country'] as const

/** Whatever is known of it; the name is that of the house, the street has its number. */
export type Place = Partial<Record<'name' | 'street' | (typeof PARTS)[number], string>>

export const GeocoderUtils = {
  /** The address of a place; the empty text where there is none, or nobody to ask. */
  async getAddressFromCoordinate(latitude: number, longitude: number): Promise<string> {
    return addressOf(await GeocoderUtils.getPlace(latitude, longitude))
  },

  /** An empty place where there is none, or nobody to ask. */
  async getPlace(latitude: number, longitude: number): Promise<Place> {
    // Devices that don't know where they are say 0.
    if (latitude === 0 || longitude === 0) return {}
    try {
      const url = environment('PLACE_NAMES_URL')
        .replace('{latitude}', String(latitude))
        .replace('{longitude}', String(longitude))
      const reply = await fetch(url, { signal: AbortSignal.timeout(PATIENCE) })
      return reply.ok ? ((await reply.json()) as Place) : {}
    } catch {
      return {}
    }
  },
}

export function addressOf(place: Place): string {
  const rest = PARTS.flatMap((part) => (place[part] ? `, ${place[part]}` : []))
  return (place.name ?? '') + rest.join('')
}
