import { LanguageModel } from '@/core/texts/LanguageModel'
import { BaseService, type Answer } from '@/platform/http/BaseService'
import { TranslationModal } from './TranslationModal'

declare module '@/core/registry' {
  interface Registered {
    LanguageService: LanguageService
  }
}

/** Loads languages and texts from the server. */
export class LanguageService extends BaseService {
  getLanguageList(): Answer<LanguageModel> {
    return this.read('/api/etc/languagelist', { language: '' }, LanguageModel.fromJson, {
      cacheJson: true,
      isForAnybody: true,
    })
  }

  getTranslations(): Answer<TranslationModal> {
    return this.read('/api/etc/language', undefined, TranslationModal.fromJson, {
      isForAnybody: true,
    })
  }
}
