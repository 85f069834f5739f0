import { expect, test } from 'vitest'
import { distance, toPoint } from './ground'
import { houses } from './houses'
import { places } from './places'
import { nearestOnStreet, streets, walkingPath } from './streets'
import { Town } from './Town'

test.each(Object.values(places))('a path along the streets leads from home to $name', (place) => {
  const path = walkingPath(places.home, place).map(toPoint)
  expect(distance(path.at(-1)!, toPoint(place))).toBeLessThan(1)
  const onStreets = path.slice(1, -1)
  const steps = onStreets.slice(1).map((point, i) => distance(onStreets[i]!, point))
  expect(Math.max(0, ...steps)).toBeLessThan(60)
  const away = onStreets.map((point) => nearestOnStreet(point).metresAway)
  expect(Math.max(0, ...away)).toBeLessThan(0.1)
})

test('every street can be reached from the others', () => {
  const reached = new Set([String(streets[0]!.from)])
  for (let before = 0; before < reached.size;) {
    before = reached.size
    for (const { from, to } of streets) {
      if (reached.has(String(from))) reached.add(String(to))
      if (reached.has(String(to))) reached.add(String(from))
    }
  }
  expect(streets.filter(({ from }) => !reached.has(String(from)))).toEqual([])
})

test('a position has the address of the nearest house', () => {
  const town = new Town()
  const { latitude, longitude } = places.home
  expect(town.placeAt(latitude, longitude)).toEqual({
    street: 'Almond Street',
    houseNumber: expect.stringMatching(/^\d+$/) as string,
    district: 'Parkside',
    town: 'Larkmere',
  })
  expect(town.placeAt(52, 13)).toBeUndefined()
})

test('no two houses have the same address', () => {
  const addresses = houses.map(({ street, number }) => `${street.name} ${number}`)
  expect(new Set(addresses).size).toBe(addresses.length)
})
