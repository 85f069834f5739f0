import { expect, test } from 'vitest'
import { caloriesOf, kilometresOf, progressOf } from '../steps/figures'
import { achievementsOf } from './achievementsOf'
import { distanceTiers, highestOf, totalDaysTiers, totalDistanceTiers } from './tiers'

test.each([
  ['no step yet', distanceTiers, 0, 6],
  ['exactly at a threshold', distanceTiers, 1.5, 5],
  ['9 of 10 kilometres', distanceTiers, 9, 2],
  ['beyond the last one', distanceTiers, 40, 1],
  ['7,000 kilometres altogether', totalDistanceTiers, 7000, 2],
  ['100 days', totalDaysTiers, 100, 2],
  ['a year', totalDaysTiers, 365, 1],
])('the highest badge for %s', (_, tiers, value, tier) => {
  expect(highestOf(tiers, value).tier).toBe(tier)
})

test('progress, distance and calories for 8,000 of 10,000 steps', () => {
  expect(progressOf(8000, 10_000)).toBe(0.8)
  expect(kilometresOf(8000)!.toFixed(1)).toBe('6.1')
  expect(caloriesOf(8000)).toBe(360)
})

test.each([
  [0, 0, 0],
  [500, 0, 1],
  [12_000, 10_000, 1],
])('%i steps of %i fill the ring to %f', (steps, goal, progress) => {
  expect(progressOf(steps, goal)).toBe(progress)
})

test('the first day with a watch is "1 day", not "1 days"', () => {
  const { value, unitOf } = achievementsOf({ todaySteps: 0, totalSteps: 0, totalDays: 1 })[2]!
  expect([unitOf(value), unitOf(0), unitOf(3)]).toEqual(['day', 'days', 'days'])
})
