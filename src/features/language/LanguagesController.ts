import { action, computed, observable, observableRef } from 'mobx'
import { find } from '@/core/registry'
import { localeMapping } from '@/core/texts/languageCodes'
import { english, LanguageModel } from '@/core/texts/LanguageModel'
import { translations } from '@/core/texts/translations'
import { lastGoodReply } from '@/platform/boxes/lastGoodReply'
import { StateListController } from '@/ui/controllers/StateListController'

declare module '@/core/registry' {
  interface Registered {
    LanguagesController: LanguagesController
  }
}

const CACHE_KEY = 'language_list'

/** The languages to choose from, and the chosen one. */
export class LanguagesController extends StateListController<LanguageModel> {
  @observable accessor searchTerm = ''
  @observableRef accessor currentLanguage = english

  /** The language stored by an earlier choice, if there is one. */
  @computed get selectedLanguage(): LanguageModel {
    return find('LocalStorage').selectedLanguage ?? this.currentLanguage
  }

  @computed get languageList(): LanguageModel[] {
    return this.list.filter(({ language }) => language?.toLowerCase().includes(this.searchTerm))
  }

  @action setSearchTerm(term: string): void {
    this.searchTerm = term.toLowerCase()
  }

  resetSearchTerm(): void {
    this.setSearchTerm('')
  }

  /** Without a response, the list of the last successful request is used. */
  async loadData(): Promise<LanguageModel[]> {
    const entity = await find('LanguageService').getLanguageList()
    if (!entity.success) this.noteFailure(entity)
    return lastGoodReply(entity, CACHE_KEY, LanguageModel.fromJson)
  }

  /** Does nothing, since a lost write can't have changed the languages. */
  override async reload(): Promise<void> {}

  async changeLanguage(language: LanguageModel): Promise<void> {
    const chosen = this.list.find(({ id }) => id === language.id) ?? language
    this.keep(chosen)
    const storage = find('LocalStorage')
    await storage.setSelectedLanguage(chosen)
    await storage.setLangId(chosen.key)
    this.initLanguage()
    void find('ProfileService').updateSelectedLanguage(localeMapping[chosen.key ?? 'en'] ?? 'en')
  }

  /** Switches the app's texts to the selected language. */
  initLanguage(): void {
    translations.setLanguage(localeMapping[this.selectedLanguage.key ?? ''] ?? 'en')
  }

  @action private keep(language: LanguageModel): void {
    this.currentLanguage = language
  }
}
