import { expect, test } from 'vitest'
import { AlarmModel } from '../records/AlarmModel'
import { inOrderOfRinging } from './inOrderOfRinging'

const alarm = (label: string, hour: number, dayint: string) =>
  AlarmModel.create({ label, hour, minute: 0, dayint })

test.each([
  ['before both', 5, ['daily', 'monday']],
  ['between them', 8, ['monday', 'daily']],
  ['after both', 12, ['daily', 'monday']],
])('order of two alarms on a Wednesday, %s', (_, hour, order) => {
  const alarms = [alarm('monday', 9, '1'), alarm('daily', 7, '0,1,2,3,4,5,6')]
  const sorted = inOrderOfRinging(alarms, new Date(2026, 2, 11, hour))
  expect(sorted.map(({ label }) => label)).toEqual(order)
})
