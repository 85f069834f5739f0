import { provide } from '@/core/registry'
import { PresetTextService } from './PresetTextService'

export function providePresetTexts(): void {
  provide('PresetTextService', () => new PresetTextService())
}
