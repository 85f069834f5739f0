import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { ChildFamilies } from './ChildFamilies'
import { ChildListController } from './ChildListController'
import { ChildService } from './ChildService'
import { DeviceSettingsController } from './other-devices/DeviceSettingsController'
import { FrameService } from './other-devices/FrameService'
import { PlaceTimes } from './PlaceTimes'

export function provideChildren(): void {
  provide('ChildService', () => new ChildService())
  provide('FrameService', () => new FrameService())
  provideForAccount('PlaceTimes', () => new PlaceTimes())
  provideForAccount('ChildFamilies', () => new ChildFamilies())
  provideForAccount('ChildListController', () => new ChildListController())
  provideForAccount('DeviceSettingsController', () => new DeviceSettingsController())
}
