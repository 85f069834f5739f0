import { provide } from '@/core/registry'
import { AppVersionService } from './versions/AppVersionService'

export function provideSettings(): void {
  provide('AppVersionService', () => new AppVersionService())
}
