import { expect, test, vi } from 'vitest'
import { find } from '@/core/registry'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { provideLocation } from '../feature'
import { MySmartLocationController } from './MySmartLocationController'

test('a late response from before the tap doesn’t reset the switch', async () => {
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

test('after two quick taps or a lost response, the switch and the server agree', async () => {
  const { cloud } = await signedInApp()
  provideLocation()
  const places = new MySmartLocationController()
  await places.loadData()
  const isOn = () => !cloud.family.withoutSmartPlaces.has('anna.berg')
  await Promise.all([places.toggleSmartLocationStatus(), places.toggleSmartLocationStatus()])
  expect([places.smartLocationOn, isOn()]).toEqual([true, true])

  const path = '/api/device/turnsmartloc'
  cloud.faults.add({ on: 'rest', path, method: 'POST', times: 1, do: 'forget' })
  await places.toggleSmartLocationStatus()
  expect([places.smartLocationOn, isOn()]).toEqual([false, false])
  // Another phone turns it on, so this one needn't.
  cloud.family.withoutSmartPlaces.delete('anna.berg')
  await places.toggleSmartLocationStatus()
  expect([places.smartLocationOn, isOn()]).toEqual([true, true])
})

test('the switch of a place moves at once, and back if the server refuses', async () => {
  const { cloud } = await signedInApp()
  provideLocation()
  vi.spyOn(ToastUtils, 'showToastAlert').mockReturnValue()
  const places = new MySmartLocationController()
  await places.reload()
  const [place] = places.list
  cloud.faults.add({ on: 'rest', path: '/api/device/geotagging', do: 'refuse', status: 400 })
  const toggling = places.toggleViewable(place!)
  expect(places.list[0]!.isviewable).toBe(!place!.isviewable)
  await toggling
  expect(places.list[0]!.isviewable).toBe(place!.isviewable)
})
