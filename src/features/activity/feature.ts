import { provide } from '@/core/registry'
import { ActivityService } from './ActivityService'

export function provideActivity(): void {
  provide('ActivityService', () => new ActivityService())
}
