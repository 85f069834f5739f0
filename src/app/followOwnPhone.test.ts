import { expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import type { ProfileController } from '@/features/account/ProfileController'
import type { DeviceDetails } from '@/platform/device/DeviceDetails'
import { LocationUtils } from '@/platform/device/LocationUtils'
import type { Documents } from '@/platform/documents/Documents'
import { provideLine } from '@/platform/line/testing/provideLine'
import { followOwnPhone } from './followOwnPhone'

test('a position that got lost is sent once there is a connection, even if the child stands still', async () => {
  const setOnline = provideLine()
  const send = vi.fn<ProfileController['updateBatteryAndLocation']>().mockResolvedValue(false)
  provide('ProfileController', () => ({ updateBatteryAndLocation: send }) as never)
  provide('DeviceDetails', () => ({ imei: 'phone' }) as DeviceDetails)
  provide('Documents', () => ({ follow: () => () => {} }) as unknown as Documents)
  const position = { latitude: 1, longitude: 2, accuracy: 10 }
  vi.spyOn(LocationUtils, 'follow').mockImplementation((_, tell) => {
    tell(position)
    return () => {}
  })
  setOnline(false)
  const stop = followOwnPhone()
  await vi.waitFor(() => expect(send).toHaveBeenCalledExactlyOnceWith({ position }))
  send.mockResolvedValue(true)
  setOnline(true)
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
  stop()
})
