import { provide } from '@/core/registry'
import { ControlLocationService } from './ControlLocationService'
import { GeoLocationService } from './GeoLocationService'

export function provideLocation(): void {
  provide('ControlLocationService', () => new ControlLocationService())
  provide('GeoLocationService', () => new GeoLocationService())
}
