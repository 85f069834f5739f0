import { environment } from '../environment'
import type { Address } from './GeocoderUtils'
import { streetLine } from './streetLine'

/** A response of Nominatim in its format "jsonv2". If nothing is known, only `error` is set. */
interface Found {
  name?: string | null
  address?: Record<string, string>
}

/** Reads the address from a service that responds like Nominatim, in the browser's language. */
export async function findPlace(
  latitude: number,
  longitude: number,
  signal: AbortSignal,
): Promise<Address> {
  const url = environment('PLACE_NAMES_URL')
    .replace('{latitude}', String(latitude))
    .replace('{longitude}', String(longitude))
  const response = await fetch(url, { signal })
  const { name, address = {} } = (await response.json()) as Found
  /** Returns the first label that is set: the map has several for towns and districts. */
  const first = (...labels: string[]) => labels.map((label) => address[label]).find(Boolean)
  const street = streetLine(address.road, address.house_number, address.country_code)
  return {
    name: name || street,
    street,
    subLocality: first(
      'suburb',
      'city_district',
      'borough',
      'district',
      'quarter',
      'neighbourhood',
    ),
    locality: first('city', 'town', 'village', 'municipality', 'hamlet'),
    administrativeArea: first('state', 'region', 'county'),
    postalCode: address.postcode,
    country: address.country,
  }
}
