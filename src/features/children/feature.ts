import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { DeviceSettingsController } from './other-devices/DeviceSettingsController'
import { FrameService } from './other-devices/FrameService'

export function provideChildren(): void {
  provide('FrameService', () => new FrameService())
  provideForAccount('DeviceSettingsController', () => new DeviceSettingsController())
}
