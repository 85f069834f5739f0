import { beforeEach, expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import type { ProfileController } from '@/features/account/ProfileController'
import { GeocoderUtils, type Address } from '@/platform/device/GeocoderUtils'
import { ResponseEntity } from '@/platform/http/ResponseEntity'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { MapInMemory } from '@/ui/map/testing/MapInMemory'
import type { ControlLocationService } from '../ControlLocationService'
import { LocationCorrectionController } from './LocationCorrectionController'

const school = { latitude: 1, longitude: 103 }
const home = { latitude: 2, longitude: 104 }
const correct = vi.fn<ControlLocationService['updateDeviceGeolocation']>()
const backFrom = vi.fn<(page: string, result: unknown) => void>()
let page: LocationCorrectionController

beforeEach(() => {
  vi.spyOn(ToastUtils, 'showToastSuccess').mockReturnValue()
  correct.mockResolvedValue(ResponseEntity.fromJson({ code: '1000', msg: 'Thank you' }))
  provide('ControlLocationService', () => ({ updateDeviceGeolocation: correct }) as never)
  provide('ProfileController', () => home as ProfileController)
  provide('Navigator', () => ({ backFrom }) as never)
  page = new LocationCorrectionController(new MapInMemory())
})

test('sends the point under the pin, without the address of an earlier one', async () => {
  const found = new Map<number, (place: Address) => void>()
  vi.spyOn(GeocoderUtils, 'getPlace').mockImplementation(
    (latitude) => new Promise((resolve) => found.set(latitude, resolve)),
  )
  page.updatePosition(school, true)
  const first = page.onCameraIdle()
  page.updatePosition(home, true)
  found.get(1)!({ street: 'School Lane 1', administrativeArea: 'Larkshire', country: 'Here' })
  await first
  void page.onCameraIdle()
  await page.onConfirmPress()
  expect(correct).toHaveBeenCalledExactlyOnceWith({ ...home, zoom: 0 })
  expect(backFrom).toHaveBeenCalledWith('/locationCorrectionPage', { ...home, zoom: 0 })
})

test('only the user can choose a point, not a map that moves by itself', async () => {
  page.updatePosition(school, false)
  await page.onCameraIdle()
  expect(page.chosen).toBeUndefined()
})
