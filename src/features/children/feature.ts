import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { ChildListController } from './ChildListController'
import { ChildService } from './ChildService'
import { DeviceSettingsController } from './DeviceSettingsController'

export function provideChildren(): void {
  provide('ChildService', () => new ChildService())
  provideForAccount('ChildListController', () => new ChildListController())
  provideForAccount('DeviceSettingsController', () => new DeviceSettingsController())
}
