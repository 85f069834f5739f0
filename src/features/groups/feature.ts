import { provide } from '@/core/registry'
import { GroupService } from './GroupService'

export function provideGroups(): void {
  provide('GroupService', () => new GroupService())
}
