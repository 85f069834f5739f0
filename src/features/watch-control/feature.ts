import { provide } from '@/core/registry'
import { WatchControlService } from './WatchControlService'

export function provideWatchControl(): void {
  provide('WatchControlService', () => new WatchControlService())
}
