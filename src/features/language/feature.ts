import { provide } from '@/core/registry'
import { LanguageController } from './LanguageController'
import { LanguagesController } from './LanguagesController'

export function provideLanguage(): void {
  provide('LanguageController', () => new LanguageController())
  provide('LanguagesController', () => new LanguagesController())
}
