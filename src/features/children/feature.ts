import { provide } from '@/core/registry'
import { ChildListController } from './ChildListController'
import { ChildService } from './ChildService'
import { DeviceSettingsController } from './DeviceSettingsController'

export function provideChildren(): void {
  provide('ChildService', () => new ChildService())
  provide('ChildListController', () => new ChildListController())
  provide('DeviceSettingsController', () => new DeviceSettingsController())
}
