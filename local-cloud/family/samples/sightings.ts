import { places } from '../../town/places'
import { walkingPath } from '../../town/streets'
import type { Position } from '../../town/ground'
import type { Town } from '../../town/Town'
import { addressAt } from '../../watches/addressAt'
import { stepsAlong } from '../../watches/stepsAlong'

/** Where a device was at one time. */
export interface Sighting extends Position {
  address: string
  /** Epoch seconds. */
  time: number
  battery: number
  /** Since midnight. */
  steps: number
}

const { home, school, playground, park, musicSchool, library, sportsField, iceCream } = places

/** By IMEI: where the child is in the morning and after lunch, and where it is now. */
const habits: Record<string, [morning: Position, noon: Position, now: Position]> = {
  '860000000000011': [school, playground, park],
  '860000000000013': [school, musicSchool, library],
  '860000000000021': [school, playground, library],
  '860000000000022': [school, musicSchool, park],
  '860000000000023': [school, sportsField, iceCream],
  'phone-of-leo': [library, sportsField, iceCream],
  'phone-of-emma': [school, musicSchool, library],
}

const metresBetween = 150
const secondsBetween = 120

/** By IMEI: the location history of four whole days, and of today's way to the present place. */
export function sampleSightings(town: Town): Map<string, Sighting[]> {
  const trip = (from: Position, to: Position) =>
    stepsAlong(walkingPath(from, to), metresBetween).map((position) => ({
      ...position,
      address: addressAt(town, position),
    }))

  const daysOf = ([morning, noon, now]: [Position, Position, Position]) => {
    const usual = [
      { hour: 7, minute: 36, places: trip(home, morning) },
      { hour: 13, minute: 0, places: trip(morning, noon) },
      { hour: 15, minute: 30, places: trip(noon, home) },
    ]
    const past = [4, 3, 2, 1].flatMap((daysAgo) =>
      usual.flatMap(({ hour, minute, places }) =>
        onTheWay(places, new Date().setHours(hour - 24 * daysAgo, minute, 0, 0) / 1000),
      ),
    )
    const today = trip(home, now)
    const midnight = new Date().setHours(0, 0, 0, 0) / 1000
    const start = Date.now() / 1000 - today.length * secondsBetween
    return [...past, ...onTheWay(today, start, midnight)]
  }
  return new Map(Object.entries(habits).map(([imei, habit]) => [imei, daysOf(habit)]))
}

/** No time is before `earliest`, so that just after midnight today's way isn't yesterday's. */
function onTheWay(
  places: (Position & { address: string })[],
  start: number,
  earliest = start,
): Sighting[] {
  const hour = new Date(Math.max(start, earliest) * 1000).getHours()
  return places.map((place, index) => ({
    ...place,
    time: Math.round(Math.max(start + index * secondsBetween, earliest)),
    battery: 100 - hour * 3,
    steps: hour * 400 + index * 220,
  }))
}
