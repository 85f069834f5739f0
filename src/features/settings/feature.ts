import { provide } from '@/core/registry'
import { AppVersionService } from './versions/AppVersionService'
import { ChangelogController } from './versions/ChangelogController'

export function provideSettings(): void {
  provide('AppVersionService', () => new AppVersionService())
  provide('ChangelogController', () => new ChangelogController())
}
