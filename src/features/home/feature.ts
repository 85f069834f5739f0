import { provideForAccount } from '@/core/provideForAccount'
import { HomeController } from './HomeController'

export function provideHome(): void {
  provideForAccount('HomeController', () => new HomeController())
}
