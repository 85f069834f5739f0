import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { NotificationController } from './NotificationController'
import { NotificationService } from './NotificationService'

export function provideNotifications(): void {
  provide('NotificationService', () => new NotificationService())
  provideForAccount('NotificationController', () => new NotificationController())
}
