import { provide } from '@/core/registry'
import { AuthenticateService } from './AuthenticateService'
import { CountryListController } from './CountryListController'
import { PreLaunchService } from './PreLaunchService'

export function provideSignIn(): void {
  provide('AuthenticateService', () => new AuthenticateService())
  provide('PreLaunchService', () => new PreLaunchService())
  provide('CountryListController', () => new CountryListController())
}
