import { action, observable } from 'mobx'
import { find } from '@/core/registry'
import { builtInLanguages, localeMapping } from '@/core/texts/languageCodes'
import { translations, type Table } from '@/core/texts/translations'
import { whenIdle } from '@/core/whenIdle'
import type { Box } from '@/platform/boxes/Box'
import { loadTranslationAsset } from './loadTranslationAsset'
import { tablesOfServer, type TranslationModal } from './TranslationModal'
import { translationBox } from './translationBox'

declare module '@/core/registry' {
  interface Registered {
    LanguageController: LanguageController
  }
}

const VERSION = 'MOBILETRANS_VERSION'

/** Loads the app's texts at its start, and keeps them up to date with the server's. */
export class LanguageController {
  readonly languages = builtInLanguages
  @observable accessor selectedIndex = 0

  /** Resolves as soon as there are texts to show. Newer ones load in the background. */
  async init(): Promise<this> {
    const [box, ownTexts] = await Promise.all([
      find('HiveHelper').getBox(translationBox),
      loadTranslationAsset(),
    ])
    translations.setBuiltIn(ownTexts)
    translations.add(storedTables(box))
    void whenIdle()
      .then(() => this.refresh(box))
      .then(() => this.fetchLocale())
    return this
  }

  async changeLanguage(index: number): Promise<void> {
    const { locale } = this.languages[index]!
    await find('LocalStorage').setLangId(locale)
    this.select(index)
    void find('ProfileService').updateSelectedLanguage(localeMapping[locale] ?? 'en')
  }

  /** Downloads the texts if none are stored or the server has newer ones. */
  private async refresh(box: Box<Table | number>): Promise<void> {
    const latest = await find('AppVersionService').getLatestAppVersion()
    const stored = Number(box.get(VERSION) ?? 0)
    const version = latest.data?.mobiletransVersion ?? -1
    const isOutOfDate = latest.success && stored < version
    if (!box.isEmpty && !isOutOfDate) return

    const { success, dataList } = await find('LanguageService').getTranslations()
    if (!success || dataList.length === 0) return
    const tables = tablesOf(dataList)
    translations.add(tables)
    await Promise.all(Object.entries(tables).map(([name, table]) => box.put(name, table)))
    if (isOutOfDate) await box.put(VERSION, version)
  }

  /**
   * Selects the stored language or, at the first start, that of the phone. The server's texts are in it
   * too.
   */
  private async fetchLocale(): Promise<void> {
    const stored = find('LocalStorage').langId
    if (stored) {
      const index = this.languages.findIndex(({ locale }) => locale === stored)
      return index >= 0 ? this.select(index) : undefined
    }
    const device = new Intl.Locale(navigator.language).language
    const index = this.languages.findIndex(({ locale }) => locale.includes(device))
    await this.changeLanguage(Math.max(index, 0))
  }

  @action private select(index: number): void {
    this.selectedIndex = index
  }
}

function storedTables(box: Box<Table | number>): Record<string, Table> {
  const stored = Object.keys(tablesOfServer).map((name) => [name, box.get(name)])
  return Object.fromEntries(stored.filter(([, table]) => table)) as Record<string, Table>
}

/** If a key occurs twice, the later row counts. A missing text becomes an empty one. */
function tablesOf(rows: TranslationModal[]): Record<string, Table> {
  return Object.fromEntries(
    Object.entries(tablesOfServer).map(([name, field]) => [
      name,
      Object.fromEntries(rows.map((row) => [row.key, row[field]])),
    ]),
  )
}
