import { provide } from '@/core/registry'
import { AppVersionService } from './AppVersionService'

export function provideSettings(): void {
  provide('AppVersionService', () => new AppVersionService())
}
