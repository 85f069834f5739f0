import { provide } from '@/core/registry'
import { HomeController } from './HomeController'

export function provideHome(): void {
  provide('HomeController', () => new HomeController())
}
