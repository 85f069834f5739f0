import { NativeGeocoder } from '@capgo/nativegeocoder'
import type { Address } from './GeocoderUtils'
import { streetLine } from './streetLine'

/** Asks the phone itself, which answers in its own language. */
export async function findPlace(latitude: number, longitude: number): Promise<Address> {
  const asked = { latitude, longitude, useLocale: true }
  const [address] = (await NativeGeocoder.reverseGeocode(asked)).addresses
  if (!address) return {}
  const { thoroughfare, subThoroughfare, areasOfInterest, countryName, ...areas } = address
  const street = streetLine(thoroughfare, subThoroughfare, address.countryCode)
  // Android's name of a house is only its number, so the street goes first.
  return { ...areas, street, name: street || areasOfInterest[0], country: countryName }
}
