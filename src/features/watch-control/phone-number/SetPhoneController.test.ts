import { expect, test } from 'vitest'
import { provide } from '@/core/registry'
import { ChildModelListItem } from '@/features/people/records/ChildModelListItem'
import { Devices } from '@/features/people/records/Devices'
import { SetPhoneController } from './SetPhoneController'

test.each([
  ['watch V5', 'old', true, true],
  ['watch V7', 'new', true, false],
  ['phone', 'phone', false, false],
])('parents can choose who may call a %s (%s): %s', (_, imei, isWatch, expected) => {
  const devices = [
    Devices.create({ imei: 'old', devicemodel: 'V5' }),
    Devices.create({ imei: 'new', devicemodel: 'V7' }),
  ]
  const mia = ChildModelListItem.create({ token: 'mia', devices })
  provide('ChildListController', () => ({ childItem: () => mia }) as never)
  expect(new SetPhoneController({ token: 'mia', imei, isWatch }).hasWhitelist).toBe(expected)
})
