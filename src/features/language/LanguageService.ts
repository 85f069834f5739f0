import { LanguageModel } from '@/core/texts/LanguageModel'
import { BaseService } from '@/platform/http/BaseService'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { TranslationModal } from './TranslationModal'

/** Asks the server for its languages and texts. */
export class LanguageService extends BaseService {
  getLanguageList(): Promise<ResponseEntity<LanguageModel>> {
    return this.serverRepository.loadEntityData({
      url: '/api/etc/languagelist',
      method: 'GET',
      query: { language: '' },
      decoder: LanguageModel.fromJson,
      cacheJson: true,
    })
  }

  getTranslations(): Promise<ResponseEntity<TranslationModal>> {
    return this.serverRepository.loadEntityData({
      url: '/api/etc/language',
      method: 'GET',
      decoder: TranslationModal.fromJson,
    })
  }
}
