import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { DeviceSettingsController } from './DeviceSettingsController'
import { FrameService } from './FrameService'

export function provideOtherDevices(): void {
  provide('FrameService', () => new FrameService())
  provideForAccount('DeviceSettingsController', () => new DeviceSettingsController())
}
