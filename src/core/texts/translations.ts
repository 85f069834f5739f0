import { action, computed, observable, observableRef } from 'mobx'
import type { TextKey } from './TextKey'

/** The texts of one language by key. */
export type Table = Record<string, string>

const FALLBACK = 'en'

/** The texts of every language, and the current language. */
class Translations {
  @observable accessor language = FALLBACK
  @observableRef private accessor tables: Record<string, Table> = {}
  /** The app's own texts, used where the server's tables have no such key. */
  @observableRef private accessor builtIn: Record<string, Table> = {}

  /** Replaces the tables of these names; the others stay. */
  @action add(tables: Record<string, Table>): void {
    this.tables = { ...this.tables, ...tables }
  }

  @action setBuiltIn(tables: Record<string, Table>): void {
    this.builtIn = tables
  }

  @action setLanguage(language: string): void {
    this.language = language
  }

  /** The language actually on screen: English where the chosen one has no texts. */
  @computed get languageOnScreen(): string {
    const { language, tables, builtIn } = this
    return language in tables || language in builtIn ? language : FALLBACK
  }

  /** The text of a key. An empty text counts; an unknown key is returned as it is. */
  resolve(key: string): string {
    return this.inLanguage(this.language, key) ?? this.inLanguage(FALLBACK, key) ?? key
  }

  private inLanguage(language: string, key: string): string | undefined {
    return this.tables[language]?.[key] ?? this.builtIn[language]?.[key]
  }
}

export const translations = new Translations()

/**
 * The text of a key in the user's language, with its placeholders filled: `t('will_send_code_to', {
 * '@%': number })`.
 */
export function t(key: TextKey, values: Record<string, string | number> = {}): string {
  return fill(translations.resolve(key), values)
}

/** Inserts each value literally, even if it contains "$&". */
function fill(text: string, values: Record<string, string | number>): string {
  return Object.entries(values).reduce(
    (filled, [place, value]) => filled.replace(place, () => String(value)),
    text,
  )
}
