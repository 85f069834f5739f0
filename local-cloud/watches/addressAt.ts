import type { Position } from '../town/ground'
import type { Town } from '../town/Town'

/** An address in one line, or an empty text far out of town. */
export function addressAt(town: Town, { latitude, longitude }: Position): string {
  const place = town.placeAt(latitude, longitude)
  if (!place) return ''
  return `${`${place.houseNumber} ${place.street}`.trim()}, ${place.district}, ${place.town}`
}
