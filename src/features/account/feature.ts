import { provide } from '@/core/registry'
import { AuthenticateService } from './AuthenticateService'
import { ProfileController } from './ProfileController'
import { ProfileService } from './ProfileService'

export function provideAccount(): void {
  provide('AuthenticateService', () => new AuthenticateService())
  provide('ProfileService', () => new ProfileService())
  provide('ProfileController', () => new ProfileController())
}
