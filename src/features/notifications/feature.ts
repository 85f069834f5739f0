import { provide } from '@/core/registry'
import { NotificationController } from './NotificationController'
import { NotificationService } from './NotificationService'

export function provideNotifications(): void {
  provide('NotificationService', () => new NotificationService())
  provide('NotificationController', () => new NotificationController())
}
