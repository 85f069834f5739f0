import { provide } from '@/core/registry'
import { ProfileController } from './ProfileController'
import { ProfileService } from './ProfileService'

export function provideAccount(): void {
  provide('ProfileService', () => new ProfileService())
  provide('ProfileController', () => new ProfileController())
}
