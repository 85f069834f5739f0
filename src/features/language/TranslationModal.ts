import { text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  key: text('key').orElse(''),
  en: text('en').orElse(''),
  zhcn: text('zhcn').orElse(''),
  jp: text('jp').orElse(''),
  ko: text('ko').orElse(''),
  zh: text('zh').orElse(''),
  es: text('es').orElse(''),
  fr: text('fr').orElse(''),
  de: text('de').orElse(''),
  vi: text('vi').orElse(''),
  th: text('th').orElse(''),
  he: text('he').orElse(''),
  sr: text('sr').orElse(''),
}

/** A text from the server, in all languages that the server has. */
export const TranslationModal = record('TranslationModal', fields)
export type TranslationModal = RecordOf<typeof fields>

/** The text tables, each with the field of the server's list that fills it. */
export const tablesOfServer = {
  en: 'en',
  'zh-cn': 'zhcn',
  jp: 'jp',
  ko: 'ko',
  zh: 'zh',
  es: 'es',
  fr: 'fr',
  de: 'de',
  vi: 'vi',
  th: 'th',
  he: 'he',
  sr: 'sr',
} as const satisfies Record<string, keyof TranslationModal>
