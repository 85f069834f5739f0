import { provide } from '@/core/registry'
import { AuthenticateService } from './AuthenticateService'

export function provideSignIn(): void {
  provide('AuthenticateService', () => new AuthenticateService())
}
