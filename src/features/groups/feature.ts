import { provide } from '@/core/registry'
import { ChatNotificationService } from './ChatNotificationService'

export function provideGroups(): void {
  provide('ChatNotificationService', () => new ChatNotificationService())
}
