import { provide } from '@/core/registry'
import { AuthenticateService } from './AuthenticateService'
import { CountryListController } from './CountryListController'

export function provideSignIn(): void {
  provide('AuthenticateService', () => new AuthenticateService())
  provide('CountryListController', () => new CountryListController())
}
