import { find } from '@/core/registry'
import type { LatLng } from '@/platform/map/LatLng'
import type { GeoLocationTaggingModel } from '../records/GeoLocationTaggingModel'
import type { KidsFrequentLocationModel } from '../records/KidsFrequentLocationModel'

/** Either a saved place to edit, or a suggested one to save. */
export interface AddLocationPageArguments {
  tag?: GeoLocationTaggingModel
  frequentLocation?: KidsFrequentLocationModel
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/viewEditAddLocationPage': AddLocationPageArguments | undefined
  }
}

/** The position to edit. Missing coordinates are taken from this phone's position. */
export function positionToEdit({ tag, frequentLocation }: AddLocationPageArguments): LatLng {
  const phone = find('ProfileController')
  const first = (axis: 'latitude' | 'longitude') =>
    degrees(tag?.[axis]) ?? degrees(frequentLocation?.[axis]) ?? phone[axis]
  return { latitude: first('latitude'), longitude: first('longitude') }
}

/** The app doesn't use these addresses, but has to send them back. */
export function macAddressesOf({ tag, frequentLocation }: AddLocationPageArguments): string[] {
  if (!tag) return frequentLocation?.macaddressArr.map(String) ?? []
  return tag.macaddress.flatMap(({ macaddress }) => macaddress ?? [])
}

function degrees(text = ''): number | undefined {
  return text.trim() && Number.isFinite(Number(text)) ? Number(text) : undefined
}
