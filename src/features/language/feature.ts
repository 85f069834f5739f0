import { provide } from '@/core/registry'
import { LanguageController } from './LanguageController'
import { LanguageService } from './LanguageService'
import { LanguagesController } from './LanguagesController'

export function provideLanguage(): void {
  provide('LanguageService', () => new LanguageService())
  provide('LanguageController', () => new LanguageController())
  provide('LanguagesController', () => new LanguagesController())
}
