import { provide } from '@/core/registry'
import { ChatNotificationService } from './ChatNotificationService'
import { GroupService } from './GroupService'

export function provideGroups(): void {
  provide('ChatNotificationService', () => new ChatNotificationService())
  provide('GroupService', () => new GroupService())
}
