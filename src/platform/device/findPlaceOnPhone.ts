import { NativeGeocoder } from '@capgo/nativegeocoder'
import type { Address } from './GeocoderUtils'
import { streetLine } from './streetLine'

/** Reads the address from the phone's own geocoder, in the phone's language. */
export async function findPlace(latitude: number, longitude: number): Promise<Address> {
  const asked = { latitude, longitude, useLocale: true }
  const [address] = (await NativeGeocoder.reverseGeocode(asked)).addresses
  if (!address) return {}
  const { thoroughfare, subThoroughfare, areasOfInterest, countryName, ...areas } = address
  const street = streetLine(thoroughfare, subThoroughfare, address.countryCode)
  // Android gives only the number as the name of a house, so prefer the street.
  return { ...areas, street, name: street || areasOfInterest[0], country: countryName }
}
