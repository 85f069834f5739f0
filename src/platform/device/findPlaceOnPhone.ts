import { NativeGeocoder } from '@capgo/nativegeocoder'
import { Queue } from '@/core/Queue'
import type { Address } from './GeocoderUtils'
import { streetLine } from './streetLine'

/**
 * Android may take a minute to look up an address, and no other plug-in responds meanwhile. So there is
 * one lookup at a time, and those that nobody waits for any more are left out.
 */
const lookups = new Queue()

/** Reads the address from the phone's own geocoder, in the phone's language. */
export async function findPlace(
  latitude: number,
  longitude: number,
  signal: AbortSignal,
): Promise<Address> {
  const asked = { latitude, longitude, useLocale: true }
  const { addresses } = await lookups.add(() => {
    signal.throwIfAborted()
    return NativeGeocoder.reverseGeocode(asked)
  })
  const [address] = addresses
  if (!address) return {}
  const { thoroughfare, subThoroughfare, areasOfInterest, countryName, ...areas } = address
  const street = streetLine(thoroughfare, subThoroughfare, address.countryCode)
  // Android gives only the number as the name of a house, so prefer the street.
  return { ...areas, street, name: street || areasOfInterest[0], country: countryName }
}
