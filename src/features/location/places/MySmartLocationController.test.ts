import { expect, test, vi } from 'vitest'
import { find } from '@/core/registry'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { provideLocation } from '../feature'
import { MySmartLocationController } from './MySmartLocationController'

test('an answer from before the tap doesn’t set the switch back', async () => {
  await signedInApp()
  provideLocation()
  const places = new MySmartLocationController()
  await places.loadData()
  expect(places.smartLocationOn).toBe(true)

  const service = find('GeoLocationService')
  const before = await service.getSmartLocationStatus(find('Session').accessToken)
  let answerLate!: (entity: ResponseEntity<boolean>) => void
  vi.spyOn(service, 'getSmartLocationStatus').mockReturnValueOnce(
    new Promise((resolve) => (answerLate = resolve)),
  )
  const refresh = places.loadData()
  await places.toggleSmartLocationStatus()
  answerLate(before)
  await refresh
  expect(places.smartLocationOn).toBe(false)
})
