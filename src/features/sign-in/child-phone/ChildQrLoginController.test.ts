import { expect, test } from 'vitest'
import { find, provide } from '@/core/registry'
import type { DeviceDetails } from '@/platform/device/DeviceDetails'
import { PushAddress } from '@/platform/push/PushAddress'
import { ChildQrLoginController } from './ChildQrLoginController'

test("a child's code waits for the push token, and contains it", () => {
  const phone = { imei: 'a-phone', model: 'P4', osVersion: '15', manufacturer: 'Pebblestone' }
  provide('DeviceDetails', () => phone as DeviceDetails)
  provide('PushAddress', () => new PushAddress())
  const card = new ChildQrLoginController()
  expect(card.isWaiting).toBe(true)
  find('PushAddress').keep('here')
  expect(card.isWaiting).toBe(false)
  expect(card.qrDataDisplay).toBe(
    '{"notificationToken":"here","imei":"a-phone","os":"android","model":"P4","osversion":"15","manufacture":"Pebblestone"}',
  )
})
