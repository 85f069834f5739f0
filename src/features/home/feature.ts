import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { AnalyticService } from '@/platform/telemetry/AnalyticService'
import { HomeController } from './HomeController'

export function provideHome(): void {
  provide('AnalyticService', () => new AnalyticService())
  provideForAccount('HomeController', () => new HomeController())
}
